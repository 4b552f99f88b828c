#pragma once

#include "player/records/BattleProperty.h"
#include "sandbox/Player.h"

class CsvManager;

// Returns a character's combat stats, with all that equipment, titles and the like add to them.
BattleProperty StatsOf(const CsvManager& tables, const Player& player,
                       const GameServerMessage::CharTotalData& character);
// Returns the combat power, a single number that sums up the stats.
int64_t PowerOf(const CsvManager& tables, const BattleProperty& stats);
GameServerMessage::TocActorCombatProps ToMessage(int32_t charIndex, const BattleProperty& stats);

// Returns the lowest enhancement level of the equipment that the character wears. For the main
// character, an empty slot counts as level 0.
int32_t LowestEnhancement(const CsvManager& tables,
                          const GameServerMessage::CharTotalData& character);
