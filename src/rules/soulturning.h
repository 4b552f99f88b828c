#pragma once

#include <cstdint>

// Souls are items, and each soul is either yin or yang. To change a soul into the other kind, the
// player pays this many magic keys, which are items too.
constexpr int32_t keysToTurnSoul = 10;
