#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

struct ShopItemData;

// The line that tells everybody what a lot has brought.
GameServerMessage::TocTextInfos LotLine(const Player& drawer, const ShopItemData& lot,
                                        int32_t stones);
