#pragma once

#include "engine/Shared.h"

// Registers the panels of the world map, its places and its people.
void RegisterMap();
// RegisterMap calls these functions to register handlers for server replies and confirmations.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
// Returns a piece of such equipment from the player's bag, or nullptr. `kind` is 1, 2 or 3.
Shared<InventoryItem> RarePiece(int kind);
