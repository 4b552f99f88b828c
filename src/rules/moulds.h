#pragma once

#include "config/item.h"

// Returns whether an item is a mould (MoJu), which players take apart instead of selling. The
// tables have no moulds yet: the items with these ids are herbs.
inline bool IsMoJu(const Inventory& row) {
  const bool isHerb = !row.infoTypes.empty() && row.infoTypes[0] == InfoType::Herbs;
  return row.InventoryType == InventoryType::Herbs && row.id >= 19001 && row.id <= 19199 && !isHerb;
}
