#pragma once

#include "engine/Shared.h"

// Registers the panels of the world map, its places and its people.
void RegisterMap();
// RegisterMap calls these functions.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
// Returns the player's equipment of the type that RareGearOf(kind) trades, or nullptr.
Shared<InventoryItem> RarePiece(int kind);
