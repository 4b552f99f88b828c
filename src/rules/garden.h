#pragma once

#include <algorithm>
#include <cstdint>

#include "config/elixir.h"

constexpr int32_t herbsOfOneSeed = 8;

inline int32_t RipeAfter(const YaoCaiData& herb, int64_t seconds) {
  return herb.hour < 1 ? 0 : int32_t(std::min<int64_t>(seconds / herb.hour, herbsOfOneSeed));
}

// A new plot costs spirit soil, and it needs a free place in the garden. Another place costs as
// much soil as the garden has places already. A garden with more than largestGardenToExtend places
// can't be extended.
constexpr int32_t soilForPlot = 1, largestGardenToExtend = 25;

constexpr int32_t SoilToExtend(int32_t places) {
  return places;
}

// The player can speed up a plot, which saves this many seconds. The price is paid in dragon blood
// and rises with each use on the same day.
constexpr int32_t secondsPerSpeedUp = 3600;

constexpr int32_t SpeedUpPriceAfter(int32_t today) {
  return today >= 6 ? 800 : today >= 4 ? 400 : today >= 2 ? 200 : 100;
}
