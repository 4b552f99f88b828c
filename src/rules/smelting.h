#pragma once

#include <algorithm>
#include <cstdint>

// The furnace turns old equipment into smelting value, which pays for new equipment.
namespace Smelting {

constexpr int32_t red = 6, bestToSmelt = red - 1;  // qualities

// Returns the smelting value that new equipment of this quality costs, from blue on.
constexpr int32_t PriceOf(int32_t quality) {
  constexpr int32_t blue = 3, prices[] = {300, 1'500, 7'500, 37'500};
  return prices[std::clamp(quality, blue, red) - blue];
}
constexpr int32_t priceOfOther = 20;  // for new offers, in spirit stones

// The smelting value for equipment that is otherwise found only in dungeons.
constexpr int32_t dungeonPiece = 1'500;

}  // namespace Smelting
