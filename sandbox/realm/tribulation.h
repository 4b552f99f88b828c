#pragma once

#include "sandbox/Visit.h"

// Seconds until the player has seen how one ended. What comes of it isn't told before.
constexpr int32_t thunderLasts = 25;

// A realm that ends in a tribulation is paid for: it now awaits the player. False for the others.
bool AwaitThunder(Visit& visit, int32_t tribulation);
// He has paid for that realm already.
bool IsUnderThunder(const Player& player, int32_t tribulation);
// Whoever has passed the last one becomes an immortal with his first step up.
void Ascend(Visit& visit);
