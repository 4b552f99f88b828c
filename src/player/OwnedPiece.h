#pragma once

#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// A piece of equipment and the character who wears it. The player can sell it, put it on or take it
// off at any time, so call Find() before each use.
struct OwnedPiece {
  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // the wearer, or null for an item in the bag

  // Returns the present record of the item, or null if the item is no longer where it was: worn by
  // `character`, or in the bag.
  Shared<InventoryItem> Find() const;
  // Returns the wearer's index for requests, or 0 for an item in the bag.
  int WearerIndex() const;
};
