#pragma once

#include <cstdint>

// The battle pass of a season. Spirit points raise its level, which brings rewards.
namespace Pass {
constexpr int32_t lastLevel = 45;
constexpr int32_t spiritOfLevel = 450;

// Offers in the shop: the paid half of the rewards, and three sizes of spirit points.
constexpr int32_t paidHalf = 4042;
constexpr int32_t spirit[] = {4043, 4044, 4045};
}  // namespace Pass
