#pragma once

#include <cstdint>

// Below this level the player's hero levels up by itself. From here on the player can choose to do
// it by hand.
constexpr int32_t firstLevelByHand = 60;
