#pragma once

#include <cstdint>

#include "config/home.h"

// A spirit beast grows in ten stages. With each stage it yields 50% more items.
constexpr int32_t lastStageOfBeast = 10, percentMorePerPercent = 5;

// Returns the age at which a beast yields items. partOfTime is in ten-thousandths.
inline int32_t RipeAge(const LingShouData& beast, int32_t partOfTime) {
  constexpr int32_t parts = 10'000;
  return int32_t((int64_t{beast.chanchuTime} * partOfTime + parts - 1) / parts);
}
