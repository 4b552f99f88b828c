#pragma once

#include <algorithm>
#include <cstdint>

// What players offer one another at the auction house.
namespace AuctionHouse {
constexpr int32_t mostListings = 10;         // of a player
constexpr int32_t hoursOf[] = {12, 24, 72};  // that an offer lasts, by its term from 1

// A tenth of the price of one for each step of the term.
constexpr int32_t FeeFor(int32_t priceOfOne, int32_t term) {
  return std::max(100, int32_t(priceOfOne * 0.1 * term));
}
// What the seller gets of it.
constexpr int32_t IncomeFrom(int32_t price) {
  return int32_t(price - price * 0.03);
}
}  // namespace AuctionHouse
