#pragma once

#include "engine/Shared.h"

// The maps of the adventure, and the map of the world with its places and people.
void RegisterMap();
// These register what the server answers about the map, and what happens after the questions of its
// people. RegisterMap calls them.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
// Returns the player's piece of rare gear that people of the map take back, or nullptr. There are
// three kinds; bound pieces go first.
Shared<InventoryItem> RarePiece(int kind);
