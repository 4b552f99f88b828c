#pragma once

#include "sandbox/Visit.h"

// Adds spirit to the player's battle pass (zhanling), which levels up by it.
void AddPassSpirit(Visit& visit, int32_t amount);
// Returns the battle pass's level, or -1 for paid rewards without a payment.
int32_t PassLevelFor(const Player& player, bool isPaidReward);
