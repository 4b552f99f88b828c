#pragma once

#include "protocol/operations.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// Returns this snowman's bonus in percent, or 0 if the other snowman won yesterday.
int32_t SnowmanBonus(GameServer& server, Snowman which);

// Adds the stats from the player's copybooks, which are pages of the heavenly book (tianshu).
void AddCopybooks(const CsvManager& tables, const Player& player, bool isHero,
                  BattleProperty& stats);
