#pragma once

#include "engine/Shared.h"

// Registers the panels for choosing a map, and for the world map with its places and people.
void RegisterMap();
// RegisterMap calls these functions. They register handlers for the server's replies about the map,
// and for dialogs that are opened by people on the map.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
// People on the map give rewards for three kinds of rare equipment. Returns a piece of this kind
// from the player's bag, preferably one that he can't trade, or nullptr if he has none.
Shared<InventoryItem> RarePiece(int kind);
