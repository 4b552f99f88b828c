#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

struct ShopItemData;

// Returns the chat line that tells all players what somebody's lot (a paid draw) has brought.
GameServerMessage::TocTextInfos LotLine(const Player& drawer, const ShopItemData& lot,
                                        int32_t stones);
