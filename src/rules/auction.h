#pragma once

#include <algorithm>
#include <cstdint>

// The terms on which players sell to each other.
namespace AuctionHouse {
constexpr int32_t mostListings = 10;         // of a player
constexpr int32_t hoursOf[] = {12, 24, 72};  // how long an offer stands, by its term from 1

// The fee for an offer: a tenth of the price of one item for each step of the term.
constexpr int32_t FeeFor(int32_t priceOfOne, int32_t term) {
  return std::max(100, int32_t(priceOfOne * 0.1 * term));
}
// Returns what is left for the seller.
constexpr int32_t IncomeFrom(int32_t price) {
  return int32_t(price - price * 0.03);
}
}  // namespace AuctionHouse
