#pragma once

#include <iterator>

constexpr int towerResetPrice = 250;  // in spirit stones

// The levels that a player needs for the six towers on the home page.
constexpr int levelsOfHomeTowers[] = {10, 25, 35, 40, 50, 60};
constexpr int homeTowers = std::size(levelsOfHomeTowers), towerOfImmortals = 8;

// Returns whether this tower has its own limit for climbing it again.
constexpr bool HasOwnResets(int tower) {
  return tower == 7 || tower == towerOfImmortals;
}

// Returns the tower of a ranking. `root` tells towers of the same type apart.
constexpr int TowerOfRanking(int type, int root) {
  return type + root - 5;
}
