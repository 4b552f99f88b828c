#pragma once

#include "protocol/kinds.h"
#include "sandbox/Visit.h"

void TellHome(Visit& visit, HomePart part);

// The crafts of the hands, by the lines of their skills.
enum Craft { Forging = 104001, Brewing = 104021, Gardening = 104041 };
// How well he knows one, from 0.
int32_t LevelOf(const CsvManager& tables, const Player& player, Craft craft);
// Work makes him better at it, up to what his realm allows.
void Practise(Visit& visit, Craft craft, int32_t effort);
