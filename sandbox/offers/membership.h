#pragma once

#include "sandbox/Visit.h"

class BattleProperty;

// RaiseMembership raises the VIP level if the player has paid enough. AddMembership adds the stats
// that this level brings.
void RaiseMembership(Visit& visit);
void AddMembership(const CsvManager& tables, const Player& player, BattleProperty& stats);
