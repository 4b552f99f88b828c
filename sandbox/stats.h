#pragma once

#include "player/records/BattleProperty.h"
#include "sandbox/Player.h"

class CsvManager;

// The combat stats of a character, from its level, its realm and what it wears.
BattleProperty StatsOf(const CsvManager& tables, const Player& player,
                       const GameServerMessage::CharTotalData& character);
// The power: one number that sums up the stats.
int64_t PowerOf(const CsvManager& tables, const BattleProperty& stats);
// The message that tells the client these stats.
GameServerMessage::TocActorCombatProps ToMessage(int32_t charIndex, const BattleProperty& stats);

// The lowest enhancement among the gear of a character. For the player's own character it is 0
// while a place is empty.
int32_t LeastLevel(const CsvManager& tables, const GameServerMessage::CharTotalData& character);
