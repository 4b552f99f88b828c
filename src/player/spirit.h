#pragma once

class InventoryItem;
struct DanYaoData;
struct LingGenData;

// Spirit power (灵力) protects a player from the lightning that guards the way to a higher realm.

float SpiritOfBody(int insight, int realm, const LingGenData* root);
float SpiritOfPills(const DanYaoData& pill, int swallowed);
int SpiritOfGear(const InventoryItem& it, int leastLevel);
int SpiritOfPart(const InventoryItem& it, int realm);
