#pragma once

#include "sandbox/Visit.h"

class BattleProperty;

// What is bought raises the level of the player's membership. Each level makes him stronger.
void RaiseMembership(Visit& visit);
void AddMembership(const CsvManager& tables, const Player& player, BattleProperty& stats);
