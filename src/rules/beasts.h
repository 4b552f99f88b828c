#pragma once

#include <cstdint>

#include "config/home.h"

// Feeding fills a beast's progress bar in ten stages. Each percent on it brings 5% more items.
constexpr int32_t lastStageOfBeast = 10, percentMorePerPercent = 5;

// Returns how old a beast must be to yield items. partOfTime says how much of the usual time
// (chanchuTime) it needs, in 1/10000.
inline int32_t RipeAge(const LingShouData& beast, int32_t partOfTime) {
  constexpr int32_t parts = 10'000;
  return int32_t((int64_t{beast.chanchuTime} * partOfTime + parts - 1) / parts);
}
