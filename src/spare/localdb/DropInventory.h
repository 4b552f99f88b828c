#pragma once

#include <vector>

#include "engine/Shared.h"

class InventoryItem;

// Random rewards in the offline version of the game. A drop box lists possible items.
namespace DropInventory {

// Returns the items that the player gets. The caller must put them into the bag.
std::vector<Shared<InventoryItem>> DropIt(int dropBoxID, bool isEffectDoubleDrop);
Shared<InventoryItem> ChooseOneItFromGroup(int dropGoodGroupID);

}  // namespace DropInventory
