#pragma once

#include <iterator>

constexpr int freeTowerResets = 1;    // each day, for each tower
constexpr int towerResetPrice = 250;  // in spirit stones

// The home page shows six towers. These are the levels that a player needs to enter them.
constexpr int levelsOfHomeTowers[] = {10, 25, 35, 40, 50, 60};
constexpr int homeTowers = std::size(levelsOfHomeTowers), towerOfImmortals = 8;

// A player can pay to climb a tower again from its first floor, but only a few times a day. Most
// towers share this daily limit. Returns whether this tower has a separate one.
constexpr bool HasOwnResets(int tower) {
  return tower == 7 || tower == towerOfImmortals;
}

// Returns the tower of a ranking. `root` tells towers of the same type apart.
constexpr int TowerOfRanking(int type, int root) {
  return type + root - 5;
}
