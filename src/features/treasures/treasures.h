#pragma once

#include <string>

#include "engine/Callback.h"

struct OwnedPiece;

// Registers the panels where magic treasures (fabao) are improved, and the collection of ancient
// treasures (gubao).
void RegisterTreasures();

// Opens a panel where the player improves a treasure. When it closes, the treasure's details window
// is shown again.
void OpenTreasureBench(const std::string& uiName, const OwnedPiece& piece);

// Opens the panel where the player draws ancient treasures, with the pool that contains the
// fragments he needs. `fragment` is their item id.
void ShowDrawsFor(int fragment);

// Requests one random prize or ten. `row` is the id of the pool in suanguaData, and `kind` is a
// value of DrawOf. Does nothing while the reply to an earlier draw is missing. If the player has
// reached the limit for today, a toast says so.
void AskForDraws(int row, int count, int kind);
// Returns why the player can't draw this many more times today, or an empty text if he can.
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
