#pragma once

#include "engine/Shared.h"

// Registers the panels of the world map, its places and its people.
void RegisterMap();
// RegisterMap calls these functions.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
// Returns a piece of rare equipment that the player can hand in for a reward, or nullptr.
Shared<InventoryItem> RarePiece(int kind);
