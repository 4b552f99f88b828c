#pragma once

#include "rules/luck.h"
#include "sandbox/Player.h"
#include "sandbox/pairs.h"

class CsvManager;
struct LingGenData;

// Returns the player's spirit root (linggen), a talent for cultivation, or nullptr.
const LingGenData* RootOf(const CsvManager& tables, const Player& player);

// Returns `wanted` or, if the tables don't have this realm of cultivation, the next lower one.
int32_t RealmUpTo(const CsvManager& tables, int32_t wanted);

// `visit.ValueOf(greatestLuck)` returns the highest luck that the player has ever had.
constexpr int32_t greatestLuck = Paired::maxLucky;
