#pragma once

constexpr int starsOfBeast = 8;

// The better ones have so many times the hit points of the table; the best one hasn't.
constexpr double StrengthOfBeast(int star) {
  constexpr double factors[] = {1.25, 3, 5};  // from the fifth star on
  return star >= 5 && star <= 7 ? factors[star - 5] : 1;
}
