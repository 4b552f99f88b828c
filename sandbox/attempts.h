#pragma once

#include <algorithm>
#include <cstdint>

// Sets the attempts of a new day: `ofDay` and those that were bought but not used.
inline void FillUp(int32_t& attempts, int32_t ofDay, int32_t& kept, int32_t bought = 0) {
  kept = std::min(attempts, kept + bought);
  attempts = std::max(attempts, ofDay + kept);
}
