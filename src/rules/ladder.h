#pragma once

#include <algorithm>

constexpr int levelForLadder = 45;

// The lowest realm of cultivation for each of the four rankings in which players fight.
constexpr int realmsOfLadders[] = {0, 46, 73, 100};
constexpr int LadderOf(int realm) {  // from 1
  return std::max<int>(
      1, std::ranges::count_if(realmsOfLadders, [=](int first) { return realm >= first; }));
}

// How many additional fights a player can buy each day, and their price in spirit stones.
constexpr int ladderFightsToBuy = 10, ladderFightPrice = 50;
