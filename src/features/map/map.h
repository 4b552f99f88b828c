#pragma once

#include "engine/Shared.h"

// Registers the panels for choosing a map, and for the world map with its places and people.
void RegisterMap();
// RegisterMap calls these functions. They register handlers for the server's replies about the map,
// and for dialogs that are opened by people on the map.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
// Returns a piece of rare equipment that the player can exchange with people on the map, or nullptr
// if he has none of this kind. `kind` is from 1 to 3. If he has several pieces, it returns a bound
// one.
Shared<InventoryItem> RarePiece(int kind);
