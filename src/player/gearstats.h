#pragma once

#include <cstdint>

#include "config/stats.h"

class BattleProperty;
class CsvManager;
class InventoryItem;

// Adds all that a piece of gear gives to its wearer. leastLevel is the enhancement level that all
// his gear has reached.
void AddGear(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
             BattleProperty& stats);

// What an enhancement level adds to the piece's own stats, as a part of 1.
float ShareOf(const CsvManager& tables, int32_t strengthLevel);

// Adds to a stat. AtkMax stands for the whole attack, so AtkMin grows, too.
void AddStat(BattleProperty& stats, BattleInfoType type, float value);
