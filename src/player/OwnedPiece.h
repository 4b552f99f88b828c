#pragma once

#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// A piece of equipment and its wearer. Call Find() before each use, because the player may sell it.
struct OwnedPiece {
  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // the wearer, or null for an item in the bag

  // Returns the item's present record, or null if the item was moved or is gone.
  Shared<InventoryItem> Find() const;
  // Returns the wearer's index for requests, or 0 for an item in the bag.
  int WearerIndex() const;
};
