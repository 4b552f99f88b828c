#pragma once

#include "rules/luck.h"
#include "sandbox/Player.h"
#include "sandbox/pairs.h"

class CsvManager;
struct LingGenData;

// Returns the player's spirit root (linggen), or nullptr if he has none. It increases his
// attributes and the cultivation that he gains.
const LingGenData* RootOf(const CsvManager& tables, const Player& player);

// Returns the realm of cultivation with the number `wanted`. If the table doesn't have it, returns
// the last realm before it.
int32_t RealmUpTo(const CsvManager& tables, int32_t wanted);

// The type of the paired value that remembers the highest luck that the player has ever had. Luck
// brings better loot.
constexpr int32_t greatestLuck = Paired::maxLucky;
