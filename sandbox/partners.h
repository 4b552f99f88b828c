#pragma once

#include "sandbox/Player.h"

// The heroes who fight, in the order that the player gave them.
std::vector<int32_t> LineUp(const Player& player);

// What the player's own character gains by the talents and the training of his partners.
void AddGifts(const CsvManager& tables, const Player& player, BattleProperty& stats);
