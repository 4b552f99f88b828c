#pragma once

#include <cstdint>

// Every day the player can draw a few lots, which are offers in shopItemData.
namespace Lots {
constexpr int32_t first = 4011, last = 4013;
constexpr int32_t aDay = last - first + 1;

// Offers after `last`, up to this one, are gift packs on the page of the lots.
constexpr int32_t lastDailyOffer = 4019;
constexpr bool IsDailyOffer(int32_t offer) {
  return first <= offer && offer <= lastDailyOffer;
}
}  // namespace Lots
