#pragma once

#include <vector>

#include "protocol/role.h"
#include "rules/goods.h"

constexpr int restInRuins = 5;  // the pause between two attacks, in seconds

// The rewards for the captain of a team that explores a ruin. The way through a ruin has as many
// sections as this list has rewards, and the captain gets one for each section.
inline const std::vector<GameServerMessage::ItemInfo> rewardsOfCaptain[] = {
    {{.id = Goods::marrowPill, .count = 3}},
    {{.id = Goods::returnPill, .count = 3}},
    {{.id = Goods::returnPill, .count = 2},
     {.id = Goods::marrowPill, .count = 2},
     {.id = Goods::immortalStone, .count = 1}}};
