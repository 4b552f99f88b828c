#pragma once

#include <algorithm>
#include <cstdint>

namespace Gems {

constexpr int32_t topLevel = 10;

// This many gems can be merged into one of the next level, and such a gem can be taken apart again.
constexpr int32_t perMerge = 4;
constexpr int64_t MergePrice(int32_t level) {  // in coins
  int64_t price = 10'000;
  while (--level > 0) price *= 3;
  return price;
}

constexpr int32_t mostHoles = 4;
// Returns how many stones it costs to add a hole for a gem to equipment that already has `holes`.
constexpr int32_t StonesToPunch(int32_t holes) {
  return 1 << std::clamp(holes, 0, mostHoles - 1);
}

}  // namespace Gems
