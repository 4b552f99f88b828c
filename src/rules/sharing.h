#pragma once

#include "rules/gifts.h"
#include "rules/goods.h"

// For whoever tells his friends of the game, once a day.
constexpr Gift forSharing[] = {{Goods::rose, 3}, {Goods::evolutionPill, 5}};
