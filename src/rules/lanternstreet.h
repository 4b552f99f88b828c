#pragma once

#include <algorithm>
#include <cstdint>

// Returns the id of the next street with lantern riddles. solved is the id of the last street that
// the player has solved, or 0. After the last street, the table has no row with the returned id.
constexpr int32_t NextLanternStreet(int32_t solved) {
  constexpr int32_t first = 1001;
  return std::max(solved + 1, first);
}
