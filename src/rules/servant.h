#pragma once

#include <cstdint>

// From this level or realm on, the player can buy a servant who does daily tasks.
constexpr int32_t firstLevelWithServant = 135, firstRealmWithServant = 55, priceOfServant = 10'000;
