#pragma once

#include <algorithm>
#include <iterator>

// The player can get the rewards of two hours of automatic fights immediately. The first time each
// day is free. After that, he pays spirit stones, and the price rises in steps.
constexpr int quickFightSeconds = 2 * 3600;
constexpr int quickFightPrices[] = {0, 20, 40, 60, 80, 100, 100, 100, 100, 200};
constexpr int QuickFightPrice(int usedToday) {
  return quickFightPrices[std::clamp(usedToday, 0, int(std::size(quickFightPrices)) - 1)];
}

// Returns how many points a hero's magic treasure gains from this number of automatic fights.
constexpr int TreasureGrowth(int fights) {
  return fights / 3 + 1;
}
