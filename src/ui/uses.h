#pragma once

#include <functional>

#include "config/item.h"
#include "engine/Shared.h"
#include "player/InventoryItem.h"

// The first use of an item, and the value that belongs to it. Some rows have neither.
inline InfoType UseOf(const Inventory& row) {
  return row.infoTypes.empty() ? InfoType::None : row.infoTypes[0];
}
inline int ValueOf(const Inventory& row) {
  return row.values.empty() ? 0 : row.values[0];
}

// Ink and other tools for seals, which can be taken apart. Herbs of the garden stand beside them.
inline bool IsMoJu(const Inventory& row) {
  return row.InventoryType == InventoryType::Herbs && row.id >= 19001 && row.id <= 19199 &&
         UseOf(row) != InfoType::Herbs;
}

// The shop that takes such a material, 0 when none is set; -1 for what isn't exchanged.
inline int ExchangeOf(const Inventory& row) {
  if (row.InventoryType != InventoryType::Herbs) return -1;
  if (UseOf(row) == InfoType::YuanMo) return row.param1;
  return row.id >= 1804 && row.id <= 1812 ? 148 : -1;
}

// What is learned, worn or set up once, and is already: another one is good for selling only.
bool IsHadForGood(const Inventory& item);

// What an item of this kind does when the player uses it. Features add theirs from their doors:
//
//   OnItemUse(InfoType::Chenghao, [](const auto& it) { … return ItemUsed::Done; });
enum class ItemUsed {
  Ask,   // the server uses it, like any other
  Done,  // and its sheet closes
};
using ItemUse = std::function<ItemUsed(const Shared<InventoryItem>& it)>;
void OnItemUse(InfoType use, ItemUse work);

// Why it can't be used now, in words for the player; empty when it can. The buttons of its sheet
// are faint as long as that says something.
using ItemHindrance = std::function<std::string(const Inventory& row)>;
void HinderItemUse(InfoType use, ItemHindrance why);
