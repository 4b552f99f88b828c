#pragma once

#include "sandbox/Visit.h"

// Takes the price of so many and gives the goods, which it returns. `piece` is the index of the
// gear that the player has chosen to pay with, or 0.
std::vector<GameServerMessage::ItemInfo> Sell(Visit& visit, int32_t offer, int32_t count,
                                              int64_t piece = 0, int32_t percent = 100);
// Counts that an offer was bought: today, this month and ever. Returns how often it was bought
// before.
int32_t CountPurchase(Visit& visit, int32_t offer, int32_t count = 1);
// How often the player has ever bought it.
int32_t TimesBought(const Player& player, int32_t offer);
