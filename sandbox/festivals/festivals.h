#pragma once

#include "protocol/operations.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// At a festival, players throw snowballs at two snowmen. Each snowman stands for one bonus for
// fights. The one with more snowballs wins, and its bonus holds on the next day. Returns the bonus
// of the snowman `which` in percent, or 0 if it has lost.
int32_t SnowmanBonus(GameServer& server, Snowman which);

// Adds to a character's stats what the player's copybooks bring. A copybook is a page of the
// heavenly book (tianshu), which the player completes step by step with items.
void AddCopybooks(const CsvManager& tables, const Player& player, bool isHero,
                  BattleProperty& stats);
