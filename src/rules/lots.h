#pragma once

#include <cstdint>

// The lots of a day are the offers from the first to the last, one for each draw. The player pays a
// lot in yuan, or with as many slips. It brings stones, at least its value01, and for each full
// value01 as many pills of both kinds as it has cost yuan.
namespace Lots {
constexpr int32_t first = 4011, last = 4013;
constexpr int32_t aDay = last - first + 1;

// The ids of the day's other offers follow, up to this one. Buying one is reported like drawing a
// lot, and doesn't count as a plain recharge either.
constexpr int32_t lastOfKind = 4019;
constexpr bool IsOfKind(int32_t offer) {
  return first <= offer && offer <= lastOfKind;
}
}  // namespace Lots
