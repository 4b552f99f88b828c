#pragma once

#include <cstdint>

#include "config/cultivationrows.h"

constexpr int32_t lastTribulationOfMortals = 102;    // its id in leiJieData
constexpr int32_t waitAfterTribulation = 18 * 3600;  // after a failed attempt, in seconds

// Returns the price in cultivation for facing a tribulation, a storm of lightning that comes before
// some breakthroughs. Only the first paidAttempts attempts cost something.
inline int32_t AttemptPrice(const LeiJieData& row, int32_t failures, int32_t paidAttempts) {
  return failures < paidAttempts ? row.costXiuWei : 0;
}

// During a tribulation the heart demon attacks before every ninth bolt of lightning. A hero who
// can't resist it can't use his equipment for the next boltsUnderDemon bolts.
constexpr int32_t boltsUnderDemon = 3;
constexpr bool BringsDemon(int32_t bolt) {
  return (bolt + 1) % 9 == 0;
}
