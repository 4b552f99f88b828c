#pragma once

#include <algorithm>
#include <cstdint>

// Call this on each new day. The player gets `ofDay` free attempts, and he keeps the attempts that
// he has bought but not used (`kept`). `bought` is how many he has bought since the last call. Free
// ones are used up first: if he has bought 5 and has 3 left, these 3 are bought ones.
inline void FillUp(int32_t& attempts, int32_t ofDay, int32_t& kept, int32_t bought = 0) {
  kept = std::min(attempts, kept + bought);
  attempts = std::max(attempts, ofDay + kept);
}
