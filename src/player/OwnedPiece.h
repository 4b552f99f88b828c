#pragma once

#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// A piece of gear and the character who wears it. It may be sold, put on or taken off at any time,
// so look it up anew before each use.
struct OwnedPiece {
  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // who wears it; none for a piece of the bag

  // Returns the piece as it is now, or nothing when it is no longer where it was.
  Shared<InventoryItem> Find() const;
  // The index of the wearer, as requests carry it: 0 for a piece of the bag.
  int WearerIndex() const;
};
