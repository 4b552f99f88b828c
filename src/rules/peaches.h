#pragma once

#include <cstdint>

// Each task in the peach garden makes its tree angrier. When its anger has reached this value, the
// player can tame the tree.
constexpr int32_t mostPeachAnger = 50;
// How many spirit stones it costs to get another task of the peach garden on the same day.
constexpr int32_t peachTaskPrice = 100;
