#pragma once

#include "protocol/operations.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// Returns by how many percent a snowman increases what fights bring. 0: the other one won
// yesterday.
int32_t SnowmanBonus(GameServer& server, Snowman which);

// Adds to a character's stats what the player's copybooks bring. These are pages of the heavenly
// book (tianshu) on which the player lights up points.
void AddCopybooks(const CsvManager& tables, const Player& player, bool isHero,
                  BattleProperty& stats);
