#pragma once

#include <cstdint>

// From this level on, the player can level up his hero by hand. Below it, heroes always level up
// automatically.
constexpr int32_t firstLevelByHand = 60;
