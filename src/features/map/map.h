#pragma once

#include "engine/Shared.h"

// Registers the panels of the world map, its places and its people.
void RegisterMap();
// RegisterMap calls these functions.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
// Returns rare equipment of this type (1 to 3) from the player's bag, or nullptr.
Shared<InventoryItem> RarePiece(int kind);
