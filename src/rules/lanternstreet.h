#pragma once

#include <algorithm>
#include <cstdint>

// The street that follows the last one that was solved, if there is one more.
constexpr int32_t NextLanternStreet(int32_t solved) {
  constexpr int32_t first = 1001;
  return std::max(solved + 1, first);
}
