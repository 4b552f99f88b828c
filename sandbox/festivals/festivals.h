#pragma once

#include "protocol/operations.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// Players build two snowmen, and the bigger one brings everybody a bonus on the next day. Returns
// this bonus in percent, or 0 if the snowman `which` was the smaller one.
int32_t SnowmanBonus(GameServer& server, Snowman which);

void AddCopybooks(const CsvManager& tables, const Player& player, bool isMainCharacter,
                  BattleProperty& stats);
