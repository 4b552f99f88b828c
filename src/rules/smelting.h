#pragma once

#include <algorithm>
#include <cstdint>

// The furnace at home, which smelts gear and forges new gear for the smelting value.
namespace Smelting {

constexpr int32_t red = 6, bestToSmelt = red - 1;  // qualities

// Returns the smelting value that a piece of a quality costs. The furnace offers blue pieces and
// better ones.
constexpr int32_t PriceOf(int32_t quality) {
  constexpr int32_t blue = 3, prices[] = {300, 1'500, 7'500, 37'500};
  return prices[std::clamp(quality, blue, red) - blue];
}
constexpr int32_t priceOfOther = 20;  // of another offer, in spirit stones

// The price of a piece from the dungeons: this much smelting value, and an urgent charm.
constexpr int32_t dungeonPiece = 1'500;

}  // namespace Smelting
