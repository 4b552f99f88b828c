#pragma once

#include <cstdint>

// At the temple fair, the first player who takes a lantern can solve its riddle.
constexpr int32_t riddlesADay = 3;
constexpr int32_t priceOfRiddle = 100;  // in spirit stones
constexpr int32_t secondsForRiddle = 120;
// New riddles come every ten minutes, when the time is a multiple of this.
constexpr int32_t secondsToNewRiddles = 600;

constexpr int32_t VouchersForRiddle(int32_t quality) {
  return quality == 1 ? 2 : 3;
}
