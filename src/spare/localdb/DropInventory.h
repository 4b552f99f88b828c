#pragma once

#include <vector>

#include "engine/Shared.h"

class InventoryItem;

// Draws random rewards in the offline version of the game, but doesn't put them into the bag.
namespace DropInventory {
std::vector<Shared<InventoryItem>> DropIt(int dropBoxID, bool isEffectDoubleDrop);
Shared<InventoryItem> ChooseOneItFromGroup(int dropGoodGroupID);

}  // namespace DropInventory
