#pragma once

#include "player/records/BattleProperty.h"
#include "sandbox/Player.h"

class CsvManager;

// Returns the combat stats of a character, including all that increases them: level, realm of
// cultivation, equipment, titles and so on.
BattleProperty StatsOf(const CsvManager& tables, const Player& player,
                       const GameServerMessage::CharTotalData& character);
// Returns the combat power, a single number that sums up the stats.
int64_t PowerOf(const CsvManager& tables, const BattleProperty& stats);
// Converts the stats to the message that shows them to the client.
GameServerMessage::TocActorCombatProps ToMessage(int32_t charIndex, const BattleProperty& stats);

// Returns the lowest enhancement level among the equipment that a character wears. For the main
// character it is 0 while a slot is empty.
int32_t LeastLevel(const CsvManager& tables, const GameServerMessage::CharTotalData& character);
