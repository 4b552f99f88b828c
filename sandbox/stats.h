#pragma once

#include "player/records/BattleProperty.h"
#include "sandbox/Player.h"

class CsvManager;

// The combat stats of a character, from its level, its realm and what it wears.
BattleProperty StatsOf(const CsvManager& tables, const Player& player,
                       const GameServerMessage::CharTotalData& character);
// The one number that sums them up.
int64_t PowerOf(const CsvManager& tables, const BattleProperty& stats);
// All of them, as the server tells them.
GameServerMessage::TocActorCombatProps ToMessage(int32_t charIndex, const BattleProperty& stats);

// The enhancement that all gear of a character has reached; the player himself needs a piece in
// each place.
int32_t LeastLevel(const CsvManager& tables, const GameServerMessage::CharTotalData& character);
