#pragma once

#include <algorithm>

constexpr int levelForLadder = 45;

// The first realms of the four ladders: two for mortals, two for immortals.
constexpr int realmsOfLadders[] = {0, 46, 73, 100};
constexpr int LadderOf(int realm) {  // from 1
  return std::max<int>(
      1, std::ranges::count_if(realmsOfLadders, [=](int first) { return realm >= first; }));
}

// How many more challenges a player can buy a day, and the price of each in spirit stones.
constexpr int ladderFightsToBuy = 10, ladderFightPrice = 50;
