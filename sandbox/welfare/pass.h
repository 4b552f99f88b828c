#pragma once

#include "sandbox/Visit.h"

// Adds to the spirit of the battle pass (zhanling), with which its level rises. Each level takes
// the same amount.
void AddPassSpirit(Visit& visit, int32_t amount);
// Returns the level that counts for the rewards of the battle pass. For the paid rewards it is -1
// if the player hasn't paid.
int32_t PassLevelFor(const Player& player, bool isPaidReward);
