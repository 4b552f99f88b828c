#pragma once

#include <cstdint>

// The player can gamble on raw stones, which may be worth more or less than their price. Stones of
// a better grade cost more coins, and the player must have reached a higher level to buy them.
struct StoneGrade {
  int32_t coins, level;
};
constexpr StoneGrade stoneGrades[] = {{20'000, 0}, {100'000, 40}, {500'000, 70}};
