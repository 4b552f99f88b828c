#pragma once

#include <cstdint>

// Every day the player can draw a few lots, which tell his fortune and bring him items. He pays for
// each lot, so the lots are offers of the shop: their ids are `first` to `last`.
namespace Lots {
constexpr int32_t first = 4011, last = 4013;
constexpr int32_t aDay = last - first + 1;

// The offers after `last`, up to this one, are gift packs that can also be bought once a day.
constexpr int32_t lastDailyOffer = 4019;
constexpr bool IsDailyOffer(int32_t offer) {
  return first <= offer && offer <= lastDailyOffer;
}
}  // namespace Lots
