/*
 * Creates players and their characters, and tops up item stacks.
 */
#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

class CsvManager;

Player NewPlayer(const CsvManager& tables, const GameServerMessage::TosSetChar& wish,
                 Progress progress, int now);
/* Add him before creating another, because the id is the player's character count plus one. */
GameServerMessage::CharTotalData NewCharacter(const CsvManager& tables, Player& player,
                                              int32_t hero, int32_t level);
/* Never lowers a larger stack; a missing one is added unbound. */
void EnsureAtLeast(Player& player, int32_t id, int32_t count);
