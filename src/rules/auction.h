#pragma once

#include <algorithm>
#include <cstdint>

// The auction house, where players sell items to each other.
namespace AuctionHouse {
constexpr int32_t mostListings = 10;         // that a player can have at the same time
constexpr int32_t hoursOf[] = {12, 24, 72};  // how long an offer lasts, for the terms 1 to 3

// Returns the fee for an offer: a tenth of its price for each term, at least 100.
constexpr int32_t FeeFor(int32_t priceOfOne, int32_t term) {
  return std::max(100, int32_t(priceOfOne * 0.1 * term));
}
// Returns what the seller gets after the commission of 3 percent.
constexpr int32_t IncomeFrom(int32_t price) {
  return int32_t(price - price * 0.03);
}
}  // namespace AuctionHouse
