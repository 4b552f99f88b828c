#pragma once

class InventoryItem;
struct DanYaoData;
struct LingGenData;

// What somebody can withstand in a tribulation: by himself, and by worn things.

float SpiritOfBody(int insight, int realm, const LingGenData* root);
float SpiritOfPills(const DanYaoData& pill, int swallowed);

// All gear that goes with the piece is enhanced to the least level, or higher: that strengthens
// its inscription.
int SpiritOfGear(const InventoryItem& it, int leastLevel);
// A part of a treasure gains with the realm of its owner.
int SpiritOfPart(const InventoryItem& it, int realm);
