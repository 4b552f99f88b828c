#pragma once

#include <functional>

#include "config/item.h"
#include "engine/Shared.h"
#include "player/InventoryItem.h"

// UseOf returns what an item is used for, such as InfoType::Chenghao for one that gives a title.
// ValueOf returns the number that belongs to this use, such as the id of the title. Without a use
// the results are None and 0.
inline InfoType UseOf(const Inventory& row) {
  return row.infoTypes.empty() ? InfoType::None : row.infoTypes[0];
}
inline int ValueOf(const Inventory& row) {
  return row.values.empty() ? 0 : row.values[0];
}

// Returns whether an item is a tool for making seals, such as ink. The player can take these items
// apart. The tables list them among the herbs.
inline bool IsMoJu(const Inventory& row) {
  return row.InventoryType == InventoryType::Herbs && row.id >= 19001 && row.id <= 19199 &&
         UseOf(row) != InfoType::Herbs;
}

// The player can exchange some materials for others in a shop. Returns the id of that shop, 0 if
// the table doesn't name it, or -1 if the item can't be exchanged.
inline int ExchangeOf(const Inventory& row) {
  if (row.InventoryType != InventoryType::Herbs) return -1;
  if (UseOf(row) == InfoType::YuanMo) return row.param1;
  return row.id >= 1804 && row.id <= 1812 ? 148 : -1;
}

// Returns whether the player has already learned, worn or set up an item of which he needs only
// one. Another one can only be sold.
bool IsHadForGood(const Inventory& item);

// Items are used in different ways, depending on their InfoType. OnItemUse sets what happens for
// one type. Features call it in their Register function:
//
//   OnItemUse(InfoType::Chenghao, [](const auto& it) { … return ItemUsed::Done; });
enum class ItemUsed {
  Ask,   // send the usual request to use the item
  Done,  // everything is done; the details window closes
};
using ItemUse = std::function<ItemUsed(const Shared<InventoryItem>& it)>;
void OnItemUse(InfoType use, ItemUse work);

// Sets a function that returns why an item can't be used now, or an empty text if it can. While
// there is a reason, the buttons in the item's details window are pale.
using ItemHindrance = std::function<std::string(const Inventory& row)>;
void HinderItemUse(InfoType use, ItemHindrance why);
