#pragma once

#include <algorithm>
#include <cstdint>

// The player solves puzzles in which he lights all lanterns of a street. Returns the id of the next
// puzzle. `solved` is the id of the last puzzle that he solved, or 0 if he hasn't solved any.
constexpr int32_t NextLanternStreet(int32_t solved) {
  constexpr int32_t first = 1001;
  return std::max(solved + 1, first);
}
