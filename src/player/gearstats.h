#pragma once

#include <cstdint>

#include "config/stats.h"

class BattleProperty;
class CsvManager;
class InventoryItem;

// Adds all stats that a piece of equipment gives its wearer. leastLevel is the lowest enhancement
// level among all equipment that he wears. A higher one makes the inscriptions stronger.
void AddGear(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
             BattleProperty& stats);

// Returns the share that an enhancement level adds to the stats of a piece of equipment: 0.5 means
// 50% more.
float ShareOf(const CsvManager& tables, int32_t strengthLevel);

// Adds a value to a stat. AtkMax stands for the whole attack, so AtkMin increases as well.
void AddStat(BattleProperty& stats, BattleInfoType type, float value);
