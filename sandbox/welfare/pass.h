#pragma once

#include "sandbox/Visit.h"

// Adds spirit, the experience of the player's battle pass (zhanling).
void AddPassSpirit(Visit& visit, int32_t amount);
// Returns the level of the player's battle pass, or -1 for paid rewards if he hasn't bought them.
int32_t PassLevelFor(const Player& player, bool isPaidReward);
