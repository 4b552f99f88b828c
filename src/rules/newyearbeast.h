#pragma once

constexpr int starsOfBeast = 8;

// The factor for a beast's hit points in the table. Only the fifth to the seventh of the eight
// stars have one.
constexpr double StrengthOfBeast(int star) {
  constexpr double factors[] = {1.25, 3, 5};  // from the fifth star on
  return star >= 5 && star <= 7 ? factors[star - 5] : 1;
}
