#pragma once

#include "sandbox/Visit.h"

// Sells the player `count` of an offer, and returns the goods. Some offers are paid with equipment:
// `piece` is the index of the one that he has chosen, or 0. `percent` is how much of the price he
// pays.
std::vector<GameServerMessage::ItemInfo> Sell(Visit& visit, int32_t offer, int32_t count,
                                              int64_t piece = 0, int32_t percent = 100);
// Counts a purchase, because some offers can be bought only a few times a day, a month or ever.
// Returns how often the player had bought this offer before.
int32_t CountPurchase(Visit& visit, int32_t offer, int32_t count = 1);
// Returns how often the player has ever bought this offer.
int32_t TimesBought(const Player& player, int32_t offer);
