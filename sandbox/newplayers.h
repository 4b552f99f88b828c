#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

class CsvManager;

// Creates the player of a new account. `progress` says how far in the game he starts.
Player NewPlayer(const CsvManager& tables, const GameServerMessage::TosSetChar& wish,
                 Progress progress, int now);

// Creates a character in the best equipment. The caller adds him to the player's characters.
GameServerMessage::CharTotalData NewCharacter(const CsvManager& tables, Player& player,
                                              int32_t hero, int32_t level);

// Makes sure that a new player has at least `count` of an item that a feature needs.
void EnsureAtLeast(Player& player, int32_t id, int32_t count);
