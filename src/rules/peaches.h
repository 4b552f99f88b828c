#pragma once

#include <cstdint>

// Each task that the player does in the peach garden makes its tree angrier. At this much anger the
// tree offers the last task.
constexpr int32_t mostPeachAnger = 50;
// The price of another task of the peach garden on the same day, in spirit stones.
constexpr int32_t peachTaskPrice = 100;
