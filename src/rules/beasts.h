#pragma once

#include <cstdint>

#include "config/home.h"

// Feeding a beast fills its progress bar in ten stages. For each percent on this bar, the beast
// yields 5% more items.
constexpr int32_t lastStageOfBeast = 10, percentMorePerPercent = 5;

// Returns how old a beast must be to yield items. partOfTime says how much of the usual time
// (chanchuTime) it needs, in 1/10000.
inline int32_t RipeAge(const LingShouData& beast, int32_t partOfTime) {
  constexpr int32_t parts = 10'000;
  return int32_t((int64_t{beast.chanchuTime} * partOfTime + parts - 1) / parts);
}
