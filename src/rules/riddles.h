#pragma once

#include <cstdint>

// Each lantern at the temple fair has a riddle. Only one player at a time can try to solve it.
constexpr int32_t riddlesADay = 3;
constexpr int32_t priceOfRiddle = 100;  // in spirit stones
constexpr int32_t secondsForRiddle = 120;
// New riddles appear whenever the time in seconds is a multiple of this number.
constexpr int32_t secondsToNewRiddles = 600;

constexpr int32_t VouchersForRiddle(int32_t quality) {
  return quality == 1 ? 2 : 3;
}
