#pragma once

#include <cstdint>

// Each task that the player does in the peach garden makes its tree angrier. At this much anger he
// can accept another task, in which he tames the tree.
constexpr int32_t mostPeachAnger = 50;
// The price of another task of the peach garden on the same day, in spirit stones.
constexpr int32_t peachTaskPrice = 100;
