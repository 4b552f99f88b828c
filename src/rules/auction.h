#pragma once

#include <algorithm>
#include <cstdint>

namespace AuctionHouse {
constexpr int32_t mostListings = 10;         // that a player can have at the same time
constexpr int32_t hoursOf[] = {12, 24, 72};  // how long an offer lasts, for the terms 1 to 3

// Returns how many spirit stones it costs to offer an item for the `term` 1, 2 or 3.
constexpr int32_t FeeFor(int32_t priceOfOne, int32_t term) {
  return std::max(100, int32_t(priceOfOne * 0.1 * term));
}
constexpr int32_t IncomeFrom(int32_t price) {
  return int32_t(price - price * 0.03);
}
}  // namespace AuctionHouse
