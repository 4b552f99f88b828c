#pragma once

#include <cstdint>

#include "config/stats.h"

class BattleProperty;
class CsvManager;
class InventoryItem;

// Adds all that a piece of gear gives to whoever wears it. All his gear is enhanced to the least
// level, or higher.
void AddGear(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
             BattleProperty& stats);

// What enhancing a piece adds to its own stats.
float ShareOf(const CsvManager& tables, int32_t strengthLevel);

// A number that belongs to a stat, or to both ends of the attack.
void AddStat(BattleProperty& stats, BattleInfoType type, float value);
