#pragma once

#include "sandbox/Visit.h"

// How many seconds the player watches a tribulation before he learns its result.
constexpr int32_t thunderLasts = 25;

// Prepares the tribulation before the next realm of cultivation. Returns false if there is none.
bool AwaitThunder(Visit& visit, int32_t tribulation);
// Returns whether the player has paid for his next realm and must survive this tribulation.
bool IsUnderThunder(const Player& player, int32_t tribulation);
// Makes the player an immortal. Call it when he first goes to the immortal world.
void Ascend(Visit& visit);
