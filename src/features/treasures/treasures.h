#pragma once

#include <string>

#include "engine/Callback.h"

struct OwnedPiece;

// The pages that improve magic treasures, and the collection of ancient ones.
void RegisterTreasures();

// Opens a page that improves a treasure. When it closes, the treasure's sheet comes back.
void OpenTreasureBench(const std::string& uiName, const OwnedPiece& piece);

// Opens the draws from the pool that contains these fragments.
void ShowDrawsFor(int fragment);

// Requests one draw or ten from that row of SuanguaData, unless the day's limit is reached or
// another request is open. The kind is 0 for fortunes, 1 for trials, 2 for ancient treasures.
void AskForDraws(int row, int count, int kind);
// Why the player can't draw so many more times today. Empty while he can.
std::string TooManyDraws(int count);

// RegisterTreasures calls these.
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
