#pragma once

#include <algorithm>
#include <cstdint>

// What a new day does to attempts that can be bought: it brings its own, and those that were bought
// and are left stay beside them, for as many days as they aren't used. It takes nothing away.
inline void FillUp(int32_t& attempts, int32_t ofDay, int32_t& kept, int32_t bought = 0) {
  kept = std::min(attempts, kept + bought);
  attempts = std::max(attempts, ofDay + kept);
}
