/*
 * Declares functions that buy offers and count purchases; only TimesBought needs just a Player,
 * not a Visit.
 */
#pragma once

#include "sandbox/Visit.h"

std::vector<GameServerMessage::ItemInfo> Buy(Visit& visit, int32_t offer, int32_t count,
                                             int64_t piece = 0, int32_t percent = 100);
int32_t CountPurchase(Visit& visit, int32_t offer, int32_t count = 1);
int32_t TimesBought(const Player& player, int32_t offer);
