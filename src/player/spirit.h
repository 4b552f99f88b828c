#pragma once

class InventoryItem;
struct DanYaoData;
struct LingGenData;

// Spirit power (灵力) decides how much damage a player withstands in a tribulation, the lightning
// that he must survive to reach a higher realm. His body, elixirs and worn items add to it.

float SpiritOfBody(int insight, int realm, const LingGenData* root);
float SpiritOfPills(const DanYaoData& pill, int swallowed);

// Returns the spirit power of a piece of equipment. leastLevel is the lowest enhancement level
// among all worn equipment. A higher one makes the inscription count more.
int SpiritOfGear(const InventoryItem& it, int leastLevel);
// Returns how much spirit power a part of a treasure adds. A part that is enhanced to level 10 or
// higher adds more if its owner has a higher realm.
int SpiritOfPart(const InventoryItem& it, int realm);
