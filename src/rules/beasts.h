#pragma once

#include <cstdint>

#include "config/home.h"

// A spirit beast is raised in stages. At the last one it is raised by 100 percent, and each percent
// adds so many percent to what it yields.
constexpr int32_t lastStageOfBeast = 10, percentMorePerPercent = 5;

// The age at which a beast yields something, in years of the palace. partOfTime is the garden's
// share of the usual time, in ten-thousandths.
inline int32_t RipeAge(const LingShouData& beast, int32_t partOfTime) {
  constexpr int32_t parts = 10'000;
  return int32_t((int64_t{beast.chanchuTime} * partOfTime + parts - 1) / parts);
}
