#pragma once

class InventoryItem;
struct DanYaoData;
struct LingGenData;

// Spirit power (灵力) protects a player from the lightning that he must survive to reach a higher
// realm.

float SpiritOfBody(int insight, int realm, const LingGenData* root);
float SpiritOfPills(const DanYaoData& pill, int swallowed);

// Returns the spirit power of equipment. leastLevel is the lowest enhancement level of all worn
// equipment.
int SpiritOfGear(const InventoryItem& it, int leastLevel);
// Returns a treasure part's spirit power. From enhancement level 10 on, the owner's realm increases
// it.
int SpiritOfPart(const InventoryItem& it, int realm);
