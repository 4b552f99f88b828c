#pragma once

#include <vector>

#include "protocol/role.h"
#include "rules/goods.h"

constexpr int restInRuins = 5;  // the pause between two attacks, in seconds

// The captain of a team gets three additional rewards in a ruin: one after each third of the way.
inline const std::vector<GameServerMessage::ItemInfo> rewardsOfCaptain[] = {
    {{.id = Goods::marrowPill, .count = 3}},
    {{.id = Goods::returnPill, .count = 3}},
    {{.id = Goods::returnPill, .count = 2},
     {.id = Goods::marrowPill, .count = 2},
     {.id = Goods::immortalStone, .count = 1}}};
