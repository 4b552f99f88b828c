#pragma once

#include <algorithm>
#include <cstdint>

// Returns the id of the next puzzle, after the last one that the player has solved.
constexpr int32_t NextLanternStreet(int32_t solved) {
  constexpr int32_t first = 1001;
  return std::max(solved + 1, first);
}
