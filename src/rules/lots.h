#pragma once

#include <cstdint>

// The lots of a day are offers, from the first draw to the last. Each yuan of their price can be
// paid with a slip, and brings one of each pill more for the least stones that the lot may give.
namespace Lots {
constexpr int32_t first = 4011, last = 4013;
constexpr int32_t aDay = last - first + 1;

// The offers of a day that stand behind them are told as lots, too.
constexpr int32_t lastOfKind = 4019;
constexpr bool IsOfKind(int32_t offer) {
  return first <= offer && offer <= lastOfKind;
}
}  // namespace Lots
