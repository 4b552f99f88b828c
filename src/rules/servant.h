#pragma once

#include <cstdint>

// A servant does daily tasks for the player, who can buy one from this level or this realm on.
constexpr int32_t firstLevelWithServant = 135, firstRealmWithServant = 55, priceOfServant = 10'000;
