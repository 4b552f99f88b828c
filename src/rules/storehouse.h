#pragma once

#include <cstdint>

// How many items each tab of the storehouse at home can hold. The player buys more room in steps.
namespace StorehouseRoom {
constexpr int32_t first = 48, step = 6, most = 120;
constexpr int32_t price = 2000;  // for each step, in spirit stones
}  // namespace StorehouseRoom
