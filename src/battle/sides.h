#pragma once

// In a fight, the player's party has the positions 1 to 3, and its opponents have 4 to 6.
constexpr int fightersOfSide = 3;
constexpr int firstOwn = 1, firstOpponent = fightersOfSide + 1, lastPosition = 2 * fightersOfSide;
constexpr bool IsOwnSide(int pos) {
  return pos < firstOpponent;
}
