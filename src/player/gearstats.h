#pragma once

#include <cstdint>

#include "config/stats.h"

class BattleProperty;
class CsvManager;
class InventoryItem;

// Adds a worn item's stats. leastLevel is the lowest enhancement level among all worn equipment.
void AddGear(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
             BattleProperty& stats);

// Returns how much enhancement adds to an item's stats: 0.5 means 50% more.
float ShareOf(const CsvManager& tables, int32_t strengthLevel);

// Adds to a stat. For AtkMax (maximum attack), AtkMin increases as well.
void AddStat(BattleProperty& stats, BattleInfoType type, float value);
