#pragma once

#include <cstdint>

#include "config/home.h"

// A spirit beast in the palace is fed from 0 to 100 percent, in several stages. For each of these
// percents it yields percentMorePerPercent percent more items.
constexpr int32_t lastStageOfBeast = 10, percentMorePerPercent = 5;

// Returns the age at which a beast yields items, in years of the palace. partOfTime is the share of
// the usual time that the beast garden needs at its level, in ten-thousandths.
inline int32_t RipeAge(const LingShouData& beast, int32_t partOfTime) {
  constexpr int32_t parts = 10'000;
  return int32_t((int64_t{beast.chanchuTime} * partOfTime + parts - 1) / parts);
}
