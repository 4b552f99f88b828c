#pragma once

class InventoryItem;

// What worn things can withstand in a tribulation.

// All gear that goes with the piece is enhanced to the least level, or higher: that strengthens
// its inscription.
int SpiritOfGear(const InventoryItem& it, int leastLevel);
// A part of a treasure gains with the realm of its owner.
int SpiritOfPart(const InventoryItem& it, int realm);
