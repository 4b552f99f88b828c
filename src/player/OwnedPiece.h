#pragma once

#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// A piece of equipment and its wearer. Call Find() before each use: the player may have sold it.
struct OwnedPiece {
  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // the wearer, or null for an item in the bag

  Shared<InventoryItem> Find() const;
  int WearerIndex() const;  // for requests about the item; 0 if it is in the bag
};
