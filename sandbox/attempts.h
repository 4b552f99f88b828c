#pragma once

#include <algorithm>
#include <cstdint>

// What a new day does to attempts that can be bought: it brings its own, and those that were bought
// on the last one and are left stay beside them. It takes nothing away.
inline void FillUp(int32_t& attempts, int32_t ofDay, int32_t& bought) {
  attempts = std::max(attempts, ofDay + std::min(attempts, bought));
  bought = 0;
}
