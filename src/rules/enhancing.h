#pragma once

#include <utility>

#include "config/enhancement.h"
#include "rules/goods.h"
#include "rules/stones.h"

// The highest enhancement limit of new equipment. Reforging can raise the limit further.
constexpr int32_t fullEnhancementCap = 30;

// Returns the highest level to which this item can be enhanced.
template <class Piece>
int32_t CapOf(const Piece& piece, const Inventory& row) {
  return IsPart(row) ? fullEnhancementCap + piece.chongzhuTimes : piece.strengthMax;
}

// Returns the item that the next enhancement level costs, and how many of it.
inline std::pair<int32_t, int32_t> StonesOf(const StrongData& step, const Inventory& row) {
  return IsPart(row) ? std::pair(Goods::soulStone, step.lianhunshiNum)
                     : std::pair(step.inventoryCostID, step.costNum);
}
