#pragma once

#include <algorithm>

constexpr int levelForLadder = 45;

// Players fight for a place in one of four rankings: two for mortals, two for immortals. This list
// has the lowest realm of cultivation for each ranking.
constexpr int realmsOfLadders[] = {0, 46, 73, 100};
constexpr int LadderOf(int realm) {  // from 1
  return std::max<int>(
      1, std::ranges::count_if(realmsOfLadders, [=](int first) { return realm >= first; }));
}

// How many additional challenges a player can buy a day, and the price of each in spirit stones.
constexpr int ladderFightsToBuy = 10, ladderFightPrice = 50;
