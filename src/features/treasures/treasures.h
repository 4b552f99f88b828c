#pragma once

#include <string>

#include "engine/Callback.h"

struct OwnedPiece;

void RegisterTreasures();

// Opens a panel to improve a treasure. When it closes, the treasure's details window returns.
void OpenTreasureBench(const std::string& uiName, const OwnedPiece& piece);

// Opens the lottery in which the player can win this fragment of a treasure.
void ShowDrawsFor(int fragment);

// Requests 1 or 10 random prizes. `row` is the id of the prize pool in suanguaData, and `kind` says
// what it contains, for example DrawOf::AncientTreasures.
void AskForDraws(int row, int count, int kind);
// Returns why the player can't draw so many prizes today, or an empty text if he can.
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
