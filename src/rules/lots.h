#pragma once

#include <cstdint>

// Every day the player can draw a few lots, which tell his fortune and bring him gifts. Each draw
// is an offer in shopItemData, from `first` to `last`. It costs the offer's price in yuan, or the
// same number of lot slips, which are items.
//
// A lot brings a random number of spirit stones, at least the offer's value01. For each value01
// stones it also brings some pills of two types, as many of each as the price in yuan.
namespace Lots {
constexpr int32_t first = 4011, last = 4013;
constexpr int32_t aDay = last - first + 1;

// The offers with the next ids, up to this one, are gift packs that are sold on the same page as
// the lots. Buying one is announced like drawing a lot. Neither counts as a plain top-up (see
// PlainRecharge).
constexpr int32_t lastOfKind = 4019;
constexpr bool IsOfKind(int32_t offer) {
  return first <= offer && offer <= lastOfKind;
}
}  // namespace Lots
