#pragma once

#include <algorithm>
#include <cstdint>

#include "rules/quality.h"

// Smelting old equipment in the furnace gives the player smelting value, which buys new equipment.
namespace Smelting {
constexpr int32_t bestToSmelt = Quality::Orange;

// Returns the price of new equipment of this quality, in smelting value.
constexpr int32_t PriceOf(int32_t quality) {
  constexpr int32_t prices[] = {300, 1'500, 7'500, 37'500};  // from Green to Red
  return prices[std::clamp<int32_t>(quality, Quality::Green, Quality::Red) - Quality::Green];
}
constexpr int32_t priceOfOther = 20;  // for new offers, in spirit stones

// The furnace can make a random piece of the purple equipment that players find in dungeons. It
// costs this much smelting value, and an item (Goods::urgentCharm).
constexpr int32_t priceOfDungeonPiece = 1'500;
}  // namespace Smelting
