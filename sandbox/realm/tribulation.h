#pragma once

#include "sandbox/Visit.h"

// How many seconds the player watches a tribulation. He isn't told its results before it ends.
constexpr int32_t thunderLasts = 25;

// Call this when the player has paid for the next realm of cultivation. Returns true if he must
// first survive a tribulation, a thunderstorm from heaven. Returns false if there is none, so that
// he reaches the realm at once.
bool AwaitThunder(Visit& visit, int32_t tribulation);
// Returns whether the player has already paid for his next realm of cultivation, and still has to
// survive this tribulation.
bool IsUnderThunder(const Player& player, int32_t tribulation);
// Makes a player who has survived his last tribulation an immortal. Call it when he first goes to
// the immortal world.
void Ascend(Visit& visit);
