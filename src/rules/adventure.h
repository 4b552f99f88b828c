#pragma once

#include <algorithm>
#include <iterator>

// The adventure at once, instead of while one waits: how much of it, and for how many spirit
// stones. The first time of a day is free, and each one after the last price costs that, too.
constexpr int quickFightSeconds = 2 * 3600;
constexpr int quickFightPrices[] = {0, 20, 40, 60, 80, 100, 100, 100, 100, 200};
constexpr int QuickFightPrice(int usedToday) {
  return quickFightPrices[std::clamp(usedToday, 0, int(std::size(quickFightPrices)) - 1)];
}

// What the treasures grow by while so many fights go on unseen.
constexpr int TreasureGrowth(int fights) {
  return fights / 3 + 1;
}
