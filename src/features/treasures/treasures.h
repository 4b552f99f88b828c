#pragma once

#include <string>

#include "engine/Callback.h"

struct OwnedPiece;

// Where magic treasures grow, and the collection of ancient ones.
void RegisterTreasures();

// Opens one of the pages to which the sheet of a treasure leads. The sheet comes back when the
// player closes it.
void OpenTreasureBench(const std::string& uiName, const OwnedPiece& piece);

// Opens the pool of ancient treasures that has such fragments.
void ShowDrawsFor(int fragment);

// Asks for one draw or ten from that row of SuanguaData, unless the day's are used up or others are
// under way. The kind: 0 fortunes, 1 trials, 2 ancient treasures.
void AskForDraws(int row, int count, int kind);
// In words, why so many more don't fit into the day; "" while they do.
std::string TooManyDraws(int count);

// Its pieces.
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
