#pragma once

#include "sandbox/Visit.h"

// One more of an offer was bought: today, this month and ever. Returns how often before.
int32_t CountPurchase(Visit& visit, int32_t offer, int32_t count = 1);
// How often it was bought ever.
int32_t TimesBought(const Player& player, int32_t offer);
