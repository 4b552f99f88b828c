#pragma once

#include <cstdint>

// The player's hero rises by himself below this level. From here on the player may choose when.
constexpr int32_t firstLevelByHand = 60;
