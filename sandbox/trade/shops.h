#pragma once

#include "sandbox/Visit.h"

// The player buys an offer `count` times, for `percent` of its price. Returns the goods.
std::vector<GameServerMessage::ItemInfo> Buy(Visit& visit, int32_t offer, int32_t count,
                                             int64_t piece = 0, int32_t percent = 100);
// Counts a purchase, and returns how often the player had bought this offer before.
int32_t CountPurchase(Visit& visit, int32_t offer, int32_t count = 1);
int32_t TimesBought(const Player& player, int32_t offer);
