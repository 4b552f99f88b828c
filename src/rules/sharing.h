#pragma once

#include "rules/gifts.h"
#include "rules/goods.h"

// The reward for sharing the game with friends, once a day.
constexpr Gift forSharing[] = {{Goods::rose, 3}, {Goods::evolutionPill, 5}};
