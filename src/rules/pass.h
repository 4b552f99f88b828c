#pragma once

#include <cstdint>

// The battle pass gives rewards for its levels. The player earns spirit points to raise its level.
namespace Pass {
constexpr int32_t lastLevel = 45;
constexpr int32_t spiritOfLevel = 450;

// Ids of offers in the shop. `paidHalf` is the paid half of the battle pass, which adds a second
// reward to each level. The offers in `spirit` raise the level of the pass.
constexpr int32_t paidHalf = 4042;
constexpr int32_t spirit[] = {4043, 4044, 4045};
}  // namespace Pass
