#pragma once

#include "engine/Shared.h"

void RegisterMap();
// RegisterMap calls these functions.
void AddMapAnswers();
void AddNpcQuestions();

class InventoryItem;
Shared<InventoryItem> RarePiece(int kind);
