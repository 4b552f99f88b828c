#pragma once

#include <cstdint>

// The lanterns with riddles. Whoever grabs one first has some time to solve it.
constexpr int32_t riddlesADay = 3;
constexpr int32_t priceOfRiddle = 100;  // in spirit stones
constexpr int32_t secondsForRiddle = 120;
constexpr int32_t secondsToNewRiddles = 600;  // on the clock

// Vouchers of the fair: the harder ones bring more.
constexpr int32_t VouchersForRiddle(int32_t quality) {
  return quality == 1 ? 2 : 3;
}
