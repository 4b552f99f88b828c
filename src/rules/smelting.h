#pragma once

#include <algorithm>
#include <cstdint>

// The furnace at home. Equipment that is smelted in it brings smelting value, for which the player
// can forge new equipment.
namespace Smelting {

constexpr int32_t red = 6, bestToSmelt = red - 1;  // qualities

// Returns how much smelting value new equipment of this quality costs. The furnace offers only blue
// and better equipment.
constexpr int32_t PriceOf(int32_t quality) {
  constexpr int32_t blue = 3, prices[] = {300, 1'500, 7'500, 37'500};
  return prices[std::clamp(quality, blue, red) - blue];
}
constexpr int32_t priceOfOther = 20;  // for new offers, in spirit stones

// The furnace can also forge equipment that is otherwise found in dungeons. It costs this much
// smelting value, and an urgent charm.
constexpr int32_t dungeonPiece = 1'500;

}  // namespace Smelting
