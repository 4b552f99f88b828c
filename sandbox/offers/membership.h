#pragma once

#include "sandbox/Visit.h"

class BattleProperty;

void RaiseMembership(Visit& visit);
// Adds the stats that the player's VIP level brings.
void AddMembership(const CsvManager& tables, const Player& player, BattleProperty& stats);
