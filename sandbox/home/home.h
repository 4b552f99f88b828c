#pragma once

#include "protocol/kinds.h"
#include "sandbox/Visit.h"

void TellHome(Visit& visit, HomePart part);

// The crafts, by the number of their line of skills.
enum Craft { Forging = 104001, Brewing = 104021, Gardening = 104041 };
// The player's level in a craft, from 0.
int32_t LevelOf(const CsvManager& tables, const Player& player, Craft craft);
// Work at a craft raises the player's level in it, as far as his realm allows.
void Practise(Visit& visit, Craft craft, int32_t effort);
