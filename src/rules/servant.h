#pragma once

#include <cstdint>

// A servant does daily tasks for the player. The player can buy one when he has reached this level
// or this realm.
constexpr int32_t firstLevelWithServant = 135, firstRealmWithServant = 55, priceOfServant = 10'000;
