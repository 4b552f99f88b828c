#pragma once

#include <cstdint>

// From this level on, the player can choose to level up his hero by hand.
constexpr int32_t firstLevelByHand = 60;
