#pragma once

#include <cstdint>

// The anger of the tree in the peach garden at which it gives the last task.
constexpr int32_t mostPeachAnger = 50;
// The price of another task on the same day, in spirit stones.
constexpr int32_t peachTaskPrice = 100;
