#pragma once

#include <cstdint>

// The tree of the peach garden is angry enough for the last task.
constexpr int32_t mostPeachAnger = 50;
// Another task of the same day, in spirit stones.
constexpr int32_t peachTaskPrice = 100;
