#pragma once

#include "engine/Shared.h"

void RegisterMap();
// RegisterMap calls these functions.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
// Some people on the map reward the player for certain pieces of rare equipment, which are numbered
// from 1. Returns the player's piece with the number `kind`, or nullptr if he doesn't have it.
Shared<InventoryItem> RarePiece(int kind);
