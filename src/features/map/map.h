#pragma once

#include "engine/Shared.h"

// The maps of the adventure, and the map of the world with its places and people.
void RegisterMap();
// What the server answers about them; the door adds it.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
// The one that people of the map take back, bound ones first. They know three kinds of them.
Shared<InventoryItem> RarePiece(int kind);
