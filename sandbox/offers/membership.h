#pragma once

#include "sandbox/Visit.h"

class BattleProperty;

// RaiseMembership increases the player's membership (VIP) level when he has bought enough.
// AddMembership adds the stats that this level gives him.
void RaiseMembership(Visit& visit);
void AddMembership(const CsvManager& tables, const Player& player, BattleProperty& stats);
