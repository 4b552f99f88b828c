#pragma once

#include <algorithm>
#include <cstdint>

// Fills up attempts for a new day. Those that were bought and not used are kept.
inline void FillUp(int32_t& attempts, int32_t ofDay, int32_t& kept, int32_t bought = 0) {
  kept = std::min(attempts, kept + bought);
  attempts = std::max(attempts, ofDay + kept);
}
