#pragma once

#include <cstdint>

// The battle pass of a season. The player earns spirit points, which raise the level of the pass
// and bring rewards.
namespace Pass {
constexpr int32_t lastLevel = 45;
constexpr int32_t spiritOfLevel = 450;

// The ids of the offers for the pass: the paid half of its rewards, and spirit points in three
// sizes.
constexpr int32_t paidHalf = 4042;
constexpr int32_t spirit[] = {4043, 4044, 4045};
}  // namespace Pass
