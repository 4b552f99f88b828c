#pragma once

#include <algorithm>
#include <iterator>

// The player can get the rewards of two hours of automatic fights at once. The price, in spirit
// stones, rises with each use on the same day. The first use is free, and uses beyond the end of
// this list cost its last price.
constexpr int quickFightSeconds = 2 * 3600;
constexpr int quickFightPrices[] = {0, 20, 40, 60, 80, 100, 100, 100, 100, 200};
constexpr int QuickFightPrice(int usedToday) {
  return quickFightPrices[std::clamp(usedToday, 0, int(std::size(quickFightPrices)) - 1)];
}

// Each magic treasure that a hero wears grows during automatic fights. Returns how many points
// towards its next level it gains by this many fights.
constexpr int TreasureGrowth(int fights) {
  return fights / 3 + 1;
}
