#pragma once

#include <functional>

#include "config/item.h"
#include "engine/Shared.h"
#include "player/InventoryItem.h"

// An item with the use Chenghao and the value 5 gives the player title 5.
inline InfoType UseOf(const Inventory& row) {
  return row.infoTypes.empty() ? InfoType::None : row.infoTypes[0];
}
inline int ValueOf(const Inventory& row) {
  return row.values.empty() ? 0 : row.values[0];
}

// Returns whether an item is a tool for making seals, such as ink.
inline bool IsMoJu(const Inventory& row) {
  return row.InventoryType == InventoryType::Herbs && row.id >= 19001 && row.id <= 19199 &&
         UseOf(row) != InfoType::Herbs;
}

// Returns the shop that exchanges this material, 0 if unknown, -1 if it can't be exchanged.
inline int ExchangeOf(const Inventory& row) {
  if (row.InventoryType != InventoryType::Herbs) return -1;
  if (UseOf(row) == InfoType::YuanMo) return row.param1;
  return row.id >= 1804 && row.id <= 1812 ? 148 : -1;
}

// Returns whether the player needs only one such item, and has used it already.
bool IsHadForGood(const Inventory& item);

// OnItemUse sets what happens when an item of this type is used:
//
//   OnItemUse(InfoType::Chenghao, [](const auto& it) { … return ItemUsed::Done; });
enum class ItemUsed {
  Ask,   // send the usual request to use the item
  Done,  // everything is done; the details window closes
};
using ItemUse = std::function<ItemUsed(const Shared<InventoryItem>& it)>;
void OnItemUse(InfoType use, ItemUse work);

// Sets a function that returns why an item can't be used, or an empty text.
using ItemHindrance = std::function<std::string(const Inventory& row)>;
void HinderItemUse(InfoType use, ItemHindrance why);
