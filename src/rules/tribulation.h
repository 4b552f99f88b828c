#pragma once

#include <cstdint>

#include "config/cultivationrows.h"

constexpr int32_t lastTribulationOfMortals = 102;    // as the table numbers it
constexpr int32_t waitAfterTribulation = 18 * 3600;  // after one that has failed, in seconds

// In cultivation: only the first attempts cost any, as many as a parameter of the game says.
inline int32_t AttemptPrice(const LeiJieData& row, int32_t failures, int32_t paidAttempts) {
  return failures < paidAttempts ? row.costXiuWei : 0;
}

// Before every ninth bolt comes the heart demon. Whoever can't resist loses the power over all that
// he wears for so many bolts.
constexpr int32_t boltsUnderDemon = 3;
constexpr bool BringsDemon(int32_t bolt) {
  return (bolt + 1) % 9 == 0;
}
