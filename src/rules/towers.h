#pragma once

#include <iterator>

constexpr int towerResetPrice = 250;  // in spirit stones

// Those of the home tab come first, and ask for a level each. That of the immortals stands in the
// palace and asks for a realm.
constexpr int levelsOfHomeTowers[] = {10, 25, 35, 40, 50, 60};
constexpr int homeTowers = std::size(levelsOfHomeTowers), towerOfImmortals = 8;

// Resets of these two are bought apart from the others'.
constexpr bool HasOwnResets(int tower) {
  return tower == 7 || tower == towerOfImmortals;
}

// A ranking knows its tower by its type, and those of one type by a second number.
constexpr int TowerOfRanking(int type, int root) {
  return type + root - 5;
}
