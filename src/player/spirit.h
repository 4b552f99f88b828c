#pragma once

class InventoryItem;
struct DanYaoData;
struct LingGenData;

// Spirit power (灵力) decides how much damage a player withstands in a tribulation, the lightning
// that he must survive to reach a higher realm. His body, elixirs and worn items add to it.

float SpiritOfBody(int insight, int realm, const LingGenData* root);
float SpiritOfPills(const DanYaoData& pill, int swallowed);

// The parameter leastLevel is the lowest enhancement level among all worn equipment. It strengthens
// the inscription.
int SpiritOfGear(const InventoryItem& it, int leastLevel);
// The spirit power of a treasure's part increases with its owner's realm.
int SpiritOfPart(const InventoryItem& it, int realm);
