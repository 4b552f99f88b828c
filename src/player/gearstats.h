#pragma once

#include <cstdint>

#include "config/stats.h"

class BattleProperty;
class CsvManager;
class InventoryItem;

void AddGear(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
             BattleProperty& stats);

// Returns how much enhancement adds to an item's stats: 0.5 means 50% more.
float ShareByEnhancement(const CsvManager& tables, int32_t strengthLevel);

// If `type` is AtkMax (the highest attack), AtkMin (the lowest attack) increases by the same value.
void AddStat(BattleProperty& stats, BattleInfoType type, float value);
