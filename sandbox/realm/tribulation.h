#pragma once

#include "sandbox/Visit.h"

// How many seconds the player watches a tribulation before he learns its result.
constexpr int32_t thunderLasts = 25;

// Makes the player face this tribulation before the next realm. Returns false if it is 0 (none).
bool AwaitThunder(Visit& visit, int32_t tribulation);
// Returns whether the player must survive this tribulation now to reach the next realm.
bool IsUnderThunder(const Player& player, int32_t tribulation);
// Makes the player an immortal. Call it when he first goes to the immortal world.
void AscendIfReady(Visit& visit);
