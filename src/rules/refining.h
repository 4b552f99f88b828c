#pragma once

#include "rules/enhancing.h"

// Refining gives an item a new random enhancement limit. strengthNums holds the lowest and the
// highest possible limit. Returns whether the player can add a stone that guarantees the limit
// fullEnhancementCap. He can't if the limit is never lower.
inline bool MayRaiseCap(const Inventory& row) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() < fullEnhancementCap;
}
// Returns whether refining can change the item's enhancement limit, which is now `cap`. If
// strengthNums doesn't tell the possible limits, returns true.
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}
