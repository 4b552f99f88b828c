#pragma once

#include "sandbox/Visit.h"

class BattleProperty;

// RaiseMembership updates the player's VIP level, and AddMembership adds its stats.
void RaiseMembership(Visit& visit);
void AddMembership(const CsvManager& tables, const Player& player, BattleProperty& stats);
