#pragma once

#include <iterator>

constexpr int towerResetPrice = 250;  // in spirit stones

// The first six towers are on the home tab, and each asks for a level. The tower of the immortals
// stands in the palace and asks for a realm.
constexpr int levelsOfHomeTowers[] = {10, 25, 35, 40, 50, 60};
constexpr int homeTowers = std::size(levelsOfHomeTowers), towerOfImmortals = 8;

// Whether the resets of a tower are bought and counted apart from those of the others.
constexpr bool HasOwnResets(int tower) {
  return tower == 7 || tower == towerOfImmortals;
}

// Returns the tower of a ranking, which is named by two numbers: a type, and a second one for
// towers that share a type.
constexpr int TowerOfRanking(int type, int root) {
  return type + root - 5;
}
