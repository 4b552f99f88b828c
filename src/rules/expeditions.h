#pragma once

#include <vector>

#include "protocol/role.h"
#include "rules/goods.h"

constexpr int restInRuins = 5;  // between two attacks, in seconds

// The rewards for a team's captain. The way through a ruin has as many parts as there are rewards
// here, and each part brings him one.
inline const std::vector<GameServerMessage::ItemInfo> rewardsOfCaptain[] = {
    {{.id = Goods::marrowPill, .count = 3}},
    {{.id = Goods::returnPill, .count = 3}},
    {{.id = Goods::returnPill, .count = 2},
     {.id = Goods::marrowPill, .count = 2},
     {.id = Goods::immortalStone, .count = 1}}};
