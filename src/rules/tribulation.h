#pragma once

#include <cstdint>

#include "config/cultivationrows.h"

constexpr int32_t lastTribulationOfMortals = 102;    // its id in leiJieData
constexpr int32_t waitAfterTribulation = 18 * 3600;  // after a failed attempt, in seconds

// A tribulation is a thunderstorm that the player must survive before some breakthroughs. Returns
// what an attempt costs. After several failures it is free.
inline int32_t AttemptPrice(const LeiJieData& row, int32_t failures, int32_t paidAttempts) {
  return failures < paidAttempts ? row.costXiuWei : 0;
}

// Skills that make the hero resist the heart demon. Their first ability says how much.
constexpr int32_t skillsAgainstDemon[] = {910001, 911001};
// After the heart demon's attack, equipment doesn't protect the hero from the next three bolts.
constexpr int32_t boltsUnderDemon = 3;
constexpr bool BringsDemon(int32_t bolt) {
  return (bolt + 1) % 9 == 0;
}
