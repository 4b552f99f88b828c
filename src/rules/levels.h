#pragma once

#include <cstdint>

// Below this level, heroes level up automatically. From it on, the player can also do it by hand.
constexpr int32_t firstLevelByHand = 60;
