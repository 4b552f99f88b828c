#pragma once

constexpr int starsOfBeast = 8;

// Returns the factor by which the hit points of the New Year beast are multiplied. The beast has up
// to eight stars, and only with five to seven of them the factor isn't 1.
constexpr double StrengthOfBeast(int star) {
  constexpr double factors[] = {1.25, 3, 5};  // for five, six and seven stars
  return star >= 5 && star <= 7 ? factors[star - 5] : 1;
}
