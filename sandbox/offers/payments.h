/*
 * Shares the chat line about fortune sticks.
 */
#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

struct ShopItemData;

/* Divides `stones` by `lot.value01`, which mustn't be 0. */
GameServerMessage::TocTextInfos LotLine(const Player& drawer, const ShopItemData& lot,
                                        int32_t stones);
