#pragma once

#include "rules/luck.h"
#include "sandbox/Player.h"
#include "sandbox/pairs.h"

class CsvManager;
struct LingGenData;

// Returns the player's spirit root (linggen), a talent for cultivation, or nullptr.
const LingGenData* RootOf(const CsvManager& tables, const Player& player);

// Returns the realm `wanted` or, if the table lacks it, the last one before it.
int32_t RealmUpTo(const CsvManager& tables, int32_t wanted);

// The highest luck that the player has ever had. Luck brings better loot.
constexpr int32_t greatestLuck = Paired::maxLucky;
