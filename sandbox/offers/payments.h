#pragma once

#include "protocol/welfare.h"
#include "sandbox/Player.h"

struct ShopItemData;

// What everybody hears of a lot that was drawn: the third of a day brings the most.
GameServerMessage::TocTextInfos LotLine(const Player& drawer, const ShopItemData& lot,
                                        int32_t stones);
