#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

class CsvManager;

// A new player with what the tables give at that point.
Player NewPlayer(const CsvManager& tables, const GameServerMessage::TosSetChar& wish,
                 Progress progress, int now);

// A character of that level, who wears the best that he can. He takes the next place of the party.
GameServerMessage::CharTotalData NewCharacter(const CsvManager& tables, Player& player,
                                              int32_t hero, int32_t level);

// At least so many of an item, for whoever is made ready to play.
void Bring(Player& player, int32_t id, int32_t count);
