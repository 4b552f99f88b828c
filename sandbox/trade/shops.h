#pragma once

#include "sandbox/Visit.h"

// Takes the price of so many and gives the goods, which it returns. `piece` is what comes back from
// the pawnbroker.
std::vector<GameServerMessage::ItemInfo> Sell(Visit& visit, int32_t offer, int32_t count,
                                              int64_t piece = 0, int32_t percent = 100);
// One more of an offer was bought: today, this month and ever. Returns how often before.
int32_t CountPurchase(Visit& visit, int32_t offer, int32_t count = 1);
// How often it was bought ever.
int32_t TimesBought(const Player& player, int32_t offer);
