#pragma once

#include <cstdint>

// A spirit servant does daily tasks for the player. From this level or this realm of cultivation on
// he can buy one. The price is in spirit stones.
constexpr int32_t firstLevelWithServant = 135, firstRealmWithServant = 55, priceOfServant = 10'000;
