#pragma once

#include <cstdint>

// The battle pass of a season.
namespace Pass {
constexpr int32_t lastLevel = 45;
constexpr int32_t spiritOfLevel = 450;

// The ids of offers: the paid half of the pass, and spirit for it in three sizes.
constexpr int32_t paidHalf = 4042;
constexpr int32_t spirit[] = {4043, 4044, 4045};
}  // namespace Pass
