#pragma once

#include <cstdint>

// Raw stones that may hold jade, in three grades: the price of cutting one, and the least level for
// it.
struct StoneGrade {
  int32_t coins, level;
};
constexpr StoneGrade stoneGrades[] = {{20'000, 0}, {100'000, 40}, {500'000, 70}};
