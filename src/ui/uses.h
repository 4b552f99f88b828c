#pragma once

#include <functional>

#include "config/item.h"
#include "engine/Shared.h"
#include "player/InventoryItem.h"
#include "rules/moulds.h"

// Return what an item is for. With the use Chenghao and the value 5, it gives the player title 5.
inline InfoType UseOf(const Inventory& row) {
  return row.infoTypes.empty() ? InfoType::None : row.infoTypes[0];
}
inline int ValueOf(const Inventory& row) {
  return row.values.empty() ? 0 : row.values[0];
}

// Returns the shop where this material can be exchanged: 0 if it is unknown, -1 if there is none.
inline int ExchangeOf(const Inventory& row) {
  if (row.InventoryType != InventoryType::Herbs) return -1;
  if (UseOf(row) == InfoType::YuanMo) return row.param1;
  return row.id >= 1804 && row.id <= 1812 ? 148 : -1;
}

// Returns whether the player already has the item's permanent effect, such as a skill from a book.
bool IsOwnedAlready(const Inventory& item);

enum class ItemUsed {
  Ask,   // send the usual request to use the item
  Done,  // everything is done; the details window closes
};
using ItemUse = std::function<ItemUsed(const Shared<InventoryItem>& it)>;
// Registers what happens when the player uses an item of this type, here one that gives a title:
//
//   OnItemUse(InfoType::Chenghao, [](const auto& it) { … return ItemUsed::Done; });
void OnItemUse(InfoType use, ItemUse work);

using ItemHindrance = std::function<std::string(const Inventory& row)>;
// `why` returns why the player can't use an item of this type now, or an empty text if he can.
void HinderItemUse(InfoType use, ItemHindrance why);
