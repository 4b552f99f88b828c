#pragma once

#include <vector>

#include "engine/Shared.h"

class InventoryItem;

// Draws random rewards in the offline version of the game. Each drop box is a list of items that
// the player can get.
namespace DropInventory {

// Picks random items, but doesn't put them into the player's bag.
std::vector<Shared<InventoryItem>> DropIt(int dropBoxID, bool isEffectDoubleDrop);
Shared<InventoryItem> ChooseOneItFromGroup(int dropGoodGroupID);

}  // namespace DropInventory
