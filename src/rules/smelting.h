#pragma once

#include <algorithm>
#include <cstdint>

// The furnace of the home, which smelts gear and forges other.
namespace Smelting {

constexpr int32_t red = 6, bestToSmelt = red - 1;  // qualities

// In smelting value, for an offer of that quality. The least that it makes are blue ones.
constexpr int32_t PriceOf(int32_t quality) {
  constexpr int32_t blue = 3, prices[] = {300, 1'500, 7'500, 37'500};
  return prices[std::clamp(quality, blue, red) - blue];
}
constexpr int32_t priceOfOther = 20;  // in spirit stones, for another offer

constexpr int32_t dungeonPiece = 1'500;  // in smelting value, beside an urgent charm

}  // namespace Smelting
