#pragma once

#include <cstdint>

// Lanterns with riddles at the temple fair. The first player who takes a lantern can solve its
// riddle, and has secondsForRiddle seconds for it.
constexpr int32_t riddlesADay = 3;
constexpr int32_t priceOfRiddle = 100;  // in spirit stones
constexpr int32_t secondsForRiddle = 120;
// New riddles come every ten minutes, when the time in seconds is a multiple of this.
constexpr int32_t secondsToNewRiddles = 600;

// Returns how many vouchers of the fair a solved riddle brings. The harder ones bring more.
constexpr int32_t VouchersForRiddle(int32_t quality) {
  return quality == 1 ? 2 : 3;
}
