#pragma once

#include <cstdint>

// The price for turning a soul, which is set into equipment, from yin to yang or back.
constexpr int32_t keysToTurnSoul = 10;
