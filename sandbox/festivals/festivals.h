#pragma once

#include "protocol/operations.h"
#include "sandbox/GameServer.h"

class BattleProperty;

// Players throw snowballs at two snowmen. The snowman that got more of them increases the rewards
// of fights on the next day. Returns by how many percent this one does so, or 0 if the other one
// won.
int32_t SnowmanBonus(GameServer& server, Snowman which);

// Adds to a character's stats what the player's copybooks bring. A copybook is a page of the
// heavenly book (tianshu), which the player completes step by step with items.
void AddCopybooks(const CsvManager& tables, const Player& player, bool isHero,
                  BattleProperty& stats);
