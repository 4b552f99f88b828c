#pragma once

#include "sandbox/Visit.h"

// Adds to the spirit of the battle pass. Each of its levels takes the same amount.
void AddPassSpirit(Visit& visit, int32_t amount);
// The level that counts for the season's rewards. For the paid ones it is -1 when the player hasn't
// paid.
int32_t PassLevelFor(const Player& player, bool isPaidReward);
