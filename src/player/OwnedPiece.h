#pragma once

#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// A piece and who wears it. It may be sold, put on or taken off at any time, so it is looked up
// anew before each use.
struct OwnedPiece {
  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // who wears it; none for a piece of the bag

  // The piece as it is now; none when it has gone from where it was.
  Shared<InventoryItem> Find() const;
  // What requests name the wearer by: 0 for a piece of the bag.
  int WearerIndex() const;
};
