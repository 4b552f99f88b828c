#pragma once

#include <cstdint>

// Souls (lingpo) are set into equipment. Each one has a counterpart, yin or yang. Turning a soul
// into its counterpart costs this many magic keys.
constexpr int32_t keysToTurnSoul = 10;
