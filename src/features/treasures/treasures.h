#pragma once

#include <string>

#include "engine/Callback.h"

struct OwnedPiece;

// Registers the panels where magic treasures (fabao) are improved, and the ancient treasures
// (gubao).
void RegisterTreasures();

// Opens a panel to improve a treasure. When it closes, the treasure's details window returns.
void OpenTreasureBench(const std::string& uiName, const OwnedPiece& piece);

// Opens the panel for drawing ancient treasures, with the pool that contains this fragment.
void ShowDrawsFor(int fragment);

// Requests 1 or 10 random prizes from a pool. `row` is its id in suanguaData.
void AskForDraws(int row, int count, int kind);
// Returns why the player can't draw this often today, or an empty text if he can.
std::string TooManyDraws(int count);

// RegisterTreasures calls these functions.
void RegisterTreasureBenches();
void RegisterRefining();
void RegisterRolls();
void RegisterInfusion();
void RegisterInheritance();
void RegisterReengraving();
void RegisterTreasureAscension();
void RegisterAncientTreasures();
void RegisterAncientSheet();
void RegisterAncientTraining();
void RegisterExploration();
void RegisterPavilion();
