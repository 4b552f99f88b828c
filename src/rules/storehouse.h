#pragma once

#include <cstdint>

// The number of places in the storehouse, which grows in steps.
namespace StorehouseRoom {
constexpr int32_t first = 48, step = 6, most = 120;
constexpr int32_t price = 2000;  // of each step, in spirit stones
}  // namespace StorehouseRoom
