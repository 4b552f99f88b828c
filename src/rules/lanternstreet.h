#pragma once

#include <algorithm>
#include <cstdint>

// Returns the street after the last one that was solved. The tables may have no such row.
constexpr int32_t NextLanternStreet(int32_t solved) {
  constexpr int32_t first = 1001;
  return std::max(solved + 1, first);
}
