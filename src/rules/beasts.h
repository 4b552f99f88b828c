#pragma once

#include <cstdint>

#include "config/home.h"

// How far a spirit beast can be raised. Each percent of it brings so many percent more.
constexpr int32_t lastStageOfBeast = 10, percentMorePerPercent = 5;

// How old it has to be. A better garden takes so much of ten thousand parts of the usual time.
inline int32_t RipeAge(const LingShouData& beast, int32_t partOfTime) {
  constexpr int32_t parts = 10'000;
  return int32_t((int64_t{beast.chanchuTime} * partOfTime + parts - 1) / parts);
}
