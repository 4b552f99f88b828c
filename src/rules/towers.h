#pragma once

#include <iterator>

constexpr int towerResetPrice = 250;  // in spirit stones

// The first six towers are on the home page, and each requires one of these levels. The tower of
// the immortals stands in the palace and requires a realm of cultivation.
constexpr int levelsOfHomeTowers[] = {10, 25, 35, 40, 50, 60};
constexpr int homeTowers = std::size(levelsOfHomeTowers), towerOfImmortals = 8;

// The player can buy resets, after which he can climb a tower again. Returns whether the resets for
// this tower are counted separately from those for the mortals' towers.
constexpr bool HasOwnResets(int tower) {
  return tower == 7 || tower == towerOfImmortals;
}

// Returns the id of the tower that a ranking belongs to. The type of a ranking doesn't tell it
// alone, because several towers can share a type. `root` tells them apart.
constexpr int TowerOfRanking(int type, int root) {
  return type + root - 5;
}
