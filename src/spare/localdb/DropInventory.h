#pragma once

#include <vector>

#include "engine/Shared.h"

class InventoryItem;

// What the store's drop boxes give.
namespace DropInventory {

// Into no bag yet.
std::vector<Shared<InventoryItem>> DropIt(int dropBoxID, bool isEffectDoubleDrop);
Shared<InventoryItem> ChooseOneItFromGroup(int dropGoodGroupID);

}  // namespace DropInventory
