#pragma once

#include <cstdint>

#include "config/cultivationrows.h"

constexpr int32_t lastTribulationOfMortals = 102;    // its id in leiJieData
constexpr int32_t waitAfterTribulation = 18 * 3600;  // after a failed attempt, in seconds

// Returns what it costs to face a tribulation, the thunderstorm before some breakthroughs.
inline int32_t AttemptPrice(const LeiJieData& row, int32_t failures, int32_t paidAttempts) {
  return failures < paidAttempts ? row.costXiuWei : 0;
}

// Skills against the heart demon. Their first ability says by how much they raise the resistance.
constexpr int32_t skillsAgainstDemon[] = {910001, 911001};
// How many lightning bolts a hero must survive without equipment after the heart demon's attack.
constexpr int32_t boltsUnderDemon = 3;
constexpr bool BringsDemon(int32_t bolt) {
  return (bolt + 1) % 9 == 0;
}
