#pragma once

#include <cstdint>

// The player has raw stones cut open to find jade. A better grade costs more.
struct StoneGrade {
  int32_t coins, level;
};
constexpr StoneGrade stoneGrades[] = {{20'000, 0}, {100'000, 40}, {500'000, 70}};
