#pragma once

#include "sandbox/Visit.h"

// Adds spirit to the player's battle pass (zhanling). The pass goes up a level each time when it
// has enough spirit.
void AddPassSpirit(Visit& visit, int32_t amount);
// Returns the level that counts for the rewards of the battle pass. For the paid rewards it is -1
// if the player hasn't paid.
int32_t PassLevelFor(const Player& player, bool isPaidReward);
