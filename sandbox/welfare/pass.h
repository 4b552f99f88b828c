#pragma once

#include "sandbox/Visit.h"

// Adds spirit, the experience of the player's battle pass (zhanling).
void AddPassSpirit(Visit& visit, int32_t amount);
// Returns the battle pass's level, or -1 for paid rewards that the player hasn't bought.
int32_t PassLevelFor(const Player& player, bool isPaidReward);
