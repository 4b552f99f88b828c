#pragma once

#include <vector>

#include "protocol/role.h"
#include "rules/goods.h"

constexpr int restInRuins = 5;  // between two attacks, in seconds

// Who leads others through a ruin gets these, one after the other.
inline const std::vector<GameServerMessage::ItemInfo> rewardsOfCaptain[] = {
    {{.id = Goods::marrowPill, .count = 3}},
    {{.id = Goods::returnPill, .count = 3}},
    {{.id = Goods::returnPill, .count = 2},
     {.id = Goods::marrowPill, .count = 2},
     {.id = Goods::immortalStone, .count = 1}}};
