#pragma once

#include <vector>

#include "engine/Shared.h"

class InventoryItem;

// Draws the contents of the local game's drop boxes.
namespace DropInventory {

// The caller puts the items into the bag.
std::vector<Shared<InventoryItem>> DropIt(int dropBoxID, bool isEffectDoubleDrop);
Shared<InventoryItem> ChooseOneItFromGroup(int dropGoodGroupID);

}  // namespace DropInventory
