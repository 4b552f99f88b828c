#pragma once

#include <algorithm>

constexpr int levelForLadder = 45;

// A ladder is a ranking of players who fight each other. There are four ladders, and each begins at
// one of these realms (levels of cultivation).
constexpr int realmsOfLadders[] = {0, 46, 73, 100};
constexpr int LadderOf(int realm) {  // from 1
  return std::max<int>(
      1, std::ranges::count_if(realmsOfLadders, [=](int first) { return realm >= first; }));
}

// How many additional fights a player can buy each day, and the price of one in spirit stones.
constexpr int ladderFightsToBuy = 10, ladderFightPrice = 50;
