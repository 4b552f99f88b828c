#pragma once

#include <algorithm>
#include <cstdint>

// What a new day does to attempts that can be bought: it fills them up to its own number, and takes
// nothing away.
inline void FillUp(int32_t& attempts, int32_t ofDay) {
  attempts = std::max(attempts, ofDay);
}
