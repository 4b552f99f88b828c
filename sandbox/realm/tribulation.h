#pragma once

#include "sandbox/Visit.h"

// How many seconds the player watches a tribulation before he learns its result.
constexpr int32_t thunderLasts = 25;

bool AwaitThunder(Visit& visit, int32_t tribulation);
// Returns whether the player must survive this tribulation now to reach the next realm.
bool IsUnderThunder(const Player& player, int32_t tribulation);
void AscendIfReady(Visit& visit);
