#pragma once

#include <cstdint>

// The storehouse grows by steps.
namespace StorehouseRoom {
constexpr int32_t first = 48, step = 6, most = 120;
constexpr int32_t price = 2000;  // of a step, in spirit stones
}  // namespace StorehouseRoom
