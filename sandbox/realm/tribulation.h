#pragma once

#include "sandbox/Visit.h"

// Seconds until the player has seen how a tribulation ended. Its results aren't told before.
constexpr int32_t thunderLasts = 25;

// Called when the player has paid for a realm. If it ends in a tribulation, that now awaits him;
// false if it doesn't.
bool AwaitThunder(Visit& visit, int32_t tribulation);
// Whether the player has paid for that realm already, and its tribulation awaits him.
bool IsUnderThunder(const Player& player, int32_t tribulation);
// A player who has passed the last tribulation becomes an immortal with his first step up.
void Ascend(Visit& visit);
