#pragma once

constexpr int starsOfBeast = 8;

// New Year beasts with five to seven stars have more hit points. Returns the factor for them.
constexpr double StrengthOfBeast(int star) {
  constexpr double factors[] = {1.25, 3, 5};  // for five, six and seven stars
  return star >= 5 && star <= 7 ? factors[star - 5] : 1;
}
