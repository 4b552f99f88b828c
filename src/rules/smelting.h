#pragma once

#include <algorithm>
#include <cstdint>

// The player can smelt old equipment in the furnace. That gives him smelting value, with which he
// pays for new equipment.
namespace Smelting {

constexpr int32_t red = 6, bestToSmelt = red - 1;  // qualities

// Returns the price of new equipment of this quality, in smelting value.
constexpr int32_t PriceOf(int32_t quality) {
  constexpr int32_t blue = 3, prices[] = {300, 1'500, 7'500, 37'500};
  return prices[std::clamp(quality, blue, red) - blue];
}
constexpr int32_t priceOfOther = 20;  // for new offers, in spirit stones

// The furnace can make a random piece of the purple equipment that players find in dungeons. It
// costs this much smelting value, and an item (Goods::urgentCharm).
constexpr int32_t dungeonPiece = 1'500;

}  // namespace Smelting
