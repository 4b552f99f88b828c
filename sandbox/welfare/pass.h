#pragma once

#include "sandbox/Visit.h"

// Brings the battle pass on. Each of its levels takes the same.
void AddPassSpirit(Visit& visit, int32_t amount);
// What counts for the season's rewards: the level, and nothing for the paid ones of who hasn't
// paid.
int32_t PassLevelFor(const Player& player, bool isPaidReward);
