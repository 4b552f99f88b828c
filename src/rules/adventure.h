#pragma once

#include <algorithm>
#include <iterator>

// The quick adventure gives at once what so many seconds of adventure bring. Its price, in spirit
// stones, rises with each use on a day. The first is free, and those beyond the list cost the last
// price.
constexpr int quickFightSeconds = 2 * 3600;
constexpr int quickFightPrices[] = {0, 20, 40, 60, 80, 100, 100, 100, 100, 200};
constexpr int QuickFightPrice(int usedToday) {
  return quickFightPrices[std::clamp(usedToday, 0, int(std::size(quickFightPrices)) - 1)];
}

// By how many points the worn treasures grow during fights that the player didn't watch.
constexpr int TreasureGrowth(int fights) {
  return fights / 3 + 1;
}
