#pragma once

#include <algorithm>
#include <cstdint>

namespace Gems {

constexpr int32_t topLevel = 10;

// How many gems of one level merge into a gem of the next level. A gem can also be taken apart into
// this many gems of the level below.
constexpr int32_t perMerge = 4;
constexpr int64_t MergePrice(int32_t level) {  // in coins
  int64_t price = 10'000;
  while (--level > 0) price *= 3;
  return price;
}

constexpr int32_t mostHoles = 4;
// Returns how many stones it takes to punch another hole for a gem into equipment that has this
// many holes.
constexpr int32_t StonesToPunch(int32_t holes) {
  return 1 << std::clamp(holes, 0, mostHoles - 1);
}

}  // namespace Gems
