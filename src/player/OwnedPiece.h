#pragma once

#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// A piece of equipment and the character who wears it. Call Find() before each use, because the
// player may have sold the piece since then.
struct OwnedPiece {
  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // the wearer, or null for an item in the bag

  // Returns the item with its newest values. Returns null if the bag (or the wearer) no longer has
  // it.
  Shared<InventoryItem> Find() const;
  // Returns the index of the wearer, or 0 for an item in the bag. Requests that change the item
  // need this index.
  int WearerIndex() const;
};
