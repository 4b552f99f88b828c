#pragma once

#include "protocol/operations.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// Players build two snowmen, and the bigger one brings everybody a bonus on the next day. Returns
// this bonus in percent, or 0 if the snowman `which` was the smaller one.
int32_t SnowmanBonus(GameServer& server, Snowman which);

// Increases a character's stats by the player's bonuses from the copybook event, in which he
// completes Chinese characters. Some of them are only for his partners, and not for the main
// character.
void AddCopybooks(const CsvManager& tables, const Player& player, bool isMainCharacter,
                  BattleProperty& stats);
