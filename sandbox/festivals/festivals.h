#pragma once

#include "protocol/operations.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// What the snowman that won yesterday adds to the gains of a fight, in percent.
int32_t SnowmanBonus(GameServer& server, Snowman which);

// What the copybooks of the heavenly book add to a character.
void AddCopybooks(const CsvManager& tables, const Player& player, bool isHero,
                  BattleProperty& stats);
