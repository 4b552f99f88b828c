#pragma once

#include <cstdint>

// How many magic keys it takes to turn a soul into its counterpart, whether it is set into a piece
// or lies in the bag.
constexpr int32_t keysToTurnSoul = 10;
