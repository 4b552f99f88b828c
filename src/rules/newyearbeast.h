#pragma once

constexpr int starsOfBeast = 8;

// Returns the factor for the hit points of the New Year beast, which depends on its stars.
constexpr double StrengthOfBeast(int star) {
  constexpr double factors[] = {1.25, 3, 5};  // for five, six and seven stars
  return star >= 5 && star <= 7 ? factors[star - 5] : 1;
}
