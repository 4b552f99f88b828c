#pragma once

#include <algorithm>
#include <cstdint>

#include "config/elixir.h"

constexpr int32_t herbsOfOneSeed = 8;

inline int32_t RipeAfter(const YaoCaiData& herb, int64_t seconds) {
  return herb.hour < 1 ? 0 : int32_t(std::min<int64_t>(seconds / herb.hour, herbsOfOneSeed));
}

constexpr int32_t soilForPlot = 1, largestGardenToExtend = 25;

constexpr int32_t SoilToExtend(int32_t places) {
  return places;
}

// With dragon blood, the player makes his herbs an hour older at once. The more often he has
// already done this today, the higher is the price.
constexpr int32_t secondsPerSpeedUp = 3600;

constexpr int32_t SpeedUpPriceAfter(int32_t today) {
  return today >= 6 ? 800 : today >= 4 ? 400 : today >= 2 ? 200 : 100;
}
