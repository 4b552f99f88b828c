#pragma once

#include <algorithm>
#include <cstdint>

// The street of lanterns is a puzzle in which the player lights all lanterns. Returns the id of the
// next street. `solved` is the last one that he has solved, or 0. After the last street the table
// has no row with the returned id.
constexpr int32_t NextLanternStreet(int32_t solved) {
  constexpr int32_t first = 1001;
  return std::max(solved + 1, first);
}
