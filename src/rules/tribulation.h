#pragma once

#include <cstdint>

#include "config/cultivationrows.h"

constexpr int32_t lastTribulationOfMortals = 102;    // its id in leiJieData
constexpr int32_t waitAfterTribulation = 18 * 3600;  // in seconds, after one that has failed

// The price of an attempt, in cultivation. Only the first ones cost anything: as many as
// Parameter::PaidTribulations says.
inline int32_t AttemptPrice(const LeiJieData& row, int32_t failures, int32_t paidAttempts) {
  return failures < paidAttempts ? row.costXiuWei : 0;
}

// The heart demon comes before every ninth bolt. A hero who can't resist it loses control over all
// his gear for so many bolts.
constexpr int32_t boltsUnderDemon = 3;
constexpr bool BringsDemon(int32_t bolt) {
  return (bolt + 1) % 9 == 0;
}
