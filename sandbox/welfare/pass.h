#pragma once

#include "sandbox/Visit.h"

// Adds spirit, the experience of the player's battle pass (zhanling).
void AddPassSpirit(Visit& visit, int32_t amount);
// Returns the level of the player's battle pass. For a paid reward, returns -1 if he hasn't bought
// the paid rewards.
int32_t PassLevelFor(const Player& player, bool isPaidReward);
