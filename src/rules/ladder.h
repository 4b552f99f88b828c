#pragma once

#include <algorithm>

constexpr int levelForLadder = 45;

// There is a ladder for mortals below unity, one for the other mortals, and two for immortals. They
// begin with these realms.
constexpr int realmsOfLadders[] = {0, 46, 73, 100};
constexpr int LadderOf(int realm) {  // from 1
  return std::max<int>(
      1, std::ranges::count_if(realmsOfLadders, [=](int first) { return realm >= first; }));
}

// More challenges: how many a day, and for how many spirit stones.
constexpr int ladderFightsToBuy = 10, ladderFightPrice = 50;
