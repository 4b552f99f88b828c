#pragma once

#include <cstdint>

// Gold alchemy (dianjin) exchanges spirit stones for coins. Each exchange costs more stones.
namespace Alchemy {
constexpr int32_t timesADay = 30, firstLevel = 30;

constexpr int32_t StonesAfter(int32_t times) {
  return 5 * times + 5;
}
constexpr float CoinsFor(int32_t stones, int32_t level) {
  return float(stones) * 0.5f / 10 * 600'000 * (float(level) / 30 + 0.5f);
}
}  // namespace Alchemy
