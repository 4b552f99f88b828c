#pragma once

#include <string>

#include "engine/Callback.h"

struct OwnedPiece;

// Registers the panels where magic treasures (fabao) are improved, and the collection of ancient
// treasures (gubao).
void RegisterTreasures();

// Opens a panel where a treasure is improved. When it closes, the details window of the treasure is
// shown again.
void OpenTreasureBench(const std::string& uiName, const OwnedPiece& piece);

// Opens the panel for drawing ancient treasures, with the pool that contains these fragments.
void ShowDrawsFor(int fragment);

// Requests one draw or ten. `row` is the id of the pool in suanguaData, and `kind` is a value of
// DrawOf. Does nothing while another such request is open. If the player has reached the limit of
// the day, a toast says so.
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
