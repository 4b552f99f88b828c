#pragma once

#include <vector>

#include "engine/Shared.h"

class InventoryItem;

// The random rewards in the offline version of the game. A drop box is a list of item groups, each
// with its chance.
namespace DropInventory {

// Returns the items that the player gets. The caller must put them into the bag. If
// isEffectDoubleDrop is true, each item may be doubled by a bonus of the player.
std::vector<Shared<InventoryItem>> DropIt(int dropBoxID, bool isEffectDoubleDrop);
Shared<InventoryItem> ChooseOneItFromGroup(int dropGoodGroupID);

}  // namespace DropInventory
