#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

struct ShopItemData;

// Returns a line for the public chat, which tells what somebody has won by a lot (a paid draw).
GameServerMessage::TocTextInfos LotLine(const Player& drawer, const ShopItemData& lot,
                                        int32_t stones);
