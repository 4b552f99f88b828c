#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

struct ShopItemData;

// Returns the chat line that tells what somebody has won by a lot (a paid draw).
GameServerMessage::TocTextInfos LotLine(const Player& drawer, const ShopItemData& lot,
                                        int32_t stones);
