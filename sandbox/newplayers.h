#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

class CsvManager;

// Makes a new player who has come that far.
Player NewPlayer(const CsvManager& tables, const GameServerMessage::TosSetChar& wish,
                 Progress progress, int now);

// Makes a character of that level, in the best gear that he can wear, for the next place in the
// party. The caller adds him to the player's characters.
GameServerMessage::CharTotalData NewCharacter(const CsvManager& tables, Player& player,
                                              int32_t hero, int32_t level);

// Sees to it that a ready-made player has at least so many of an item.
void Bring(Player& player, int32_t id, int32_t count);
