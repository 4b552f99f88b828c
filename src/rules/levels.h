#pragma once

#include <cstdint>

// The hero rises by himself at first. Then the player may choose each level's time.
constexpr int32_t firstLevelByHand = 60;
