#pragma once

#include <cstdint>

// Stones that may hold jade, in three grades: what cutting one costs, and from which level on.
struct StoneGrade {
  int32_t coins, level;
};
constexpr StoneGrade stoneGrades[] = {{20'000, 0}, {100'000, 40}, {500'000, 70}};
