#pragma once

#include "rules/luck.h"
#include "sandbox/Player.h"
#include "sandbox/pairs.h"

class CsvManager;
struct LingGenData;

// What makes the player's gains grow.

// The player's spirit root, which counts for his realm, his retreats and his fights.
const LingGenData* RootOf(const CsvManager& tables, const Player& player);

// That realm, or the last one below it that exists.
int32_t RealmUpTo(const CsvManager& tables, int32_t wanted);

// The paired value for the most luck that the player has ever had. It brings better spoils.
constexpr int32_t greatestLuck = Paired::maxLucky;
