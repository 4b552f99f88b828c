#pragma once

class InventoryItem;
struct DanYaoData;
struct LingGenData;

// Spirit power (灵力): what somebody can withstand in a tribulation, by himself and by what he
// wears.

float SpiritOfBody(int insight, int realm, const LingGenData* root);
float SpiritOfPills(const DanYaoData& pill, int swallowed);

// leastLevel is the enhancement level that all worn gear has reached. It strengthens the
// inscription.
int SpiritOfGear(const InventoryItem& it, int leastLevel);
// The parts of a treasure count more the higher the owner's realm is.
int SpiritOfPart(const InventoryItem& it, int realm);
