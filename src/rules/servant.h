#pragma once

#include <cstdint>

// The level or the realm from which on a player can have a spirit servant, and its price in spirit
// stones.
constexpr int32_t firstLevelWithServant = 135, firstRealmWithServant = 55, priceOfServant = 10'000;
