#pragma once

#include <cstdint>

#include "config/home.h"

// The player raises a spirit beast in the palace in ten stages, from 0 to 100 percent. The further
// it has grown, the more items it yields: at 20 percent it yields 20 * percentMorePerPercent
// percent more.
constexpr int32_t lastStageOfBeast = 10, percentMorePerPercent = 5;

// Returns the age at which a beast yields items, in years of the palace. A better beast garden
// shortens the usual time. partOfTime is the part of the time that remains: 8000 for 80 percent.
inline int32_t RipeAge(const LingShouData& beast, int32_t partOfTime) {
  constexpr int32_t parts = 10'000;
  return int32_t((int64_t{beast.chanchuTime} * partOfTime + parts - 1) / parts);
}
