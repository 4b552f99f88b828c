#pragma once

#include <cstdint>

// How many items each tab of the bag can hold. More room costs more spirit stones each time.
namespace BagRoom {
constexpr int32_t first = 48, step = 6, most = 120;
constexpr int32_t PriceAt(int32_t room) {
  return (room - first) / step * 100 + 100;
}
}  // namespace BagRoom
