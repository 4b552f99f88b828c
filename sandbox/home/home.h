#pragma once

#include "protocol/kinds.h"
#include "sandbox/Visit.h"

void TellHome(Visit& visit, HomePart part);

// The crafts that a player can learn, with their ids in the table skillPosTypeData.
enum Craft { Forging = 104001, Brewing = 104021, Gardening = 104041 };
// Returns the player's level in a craft, or 0 if he hasn't learned it.
int32_t LevelOf(const CsvManager& tables, const Player& player, Craft craft);
void Practise(Visit& visit, Craft craft, int32_t effort);
