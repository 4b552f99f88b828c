#pragma once

#include <cstdint>

// What turning a soul into its counterpart takes, in a piece or in the bag.
constexpr int32_t keysToTurnSoul = 10;
