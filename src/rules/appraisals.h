#pragma once

#include <cstdint>

// The player can have raw stones cut open, which may contain jade. There are three grades of
// stones. Each has a price and the level that the player needs.
struct StoneGrade {
  int32_t coins, level;
};
constexpr StoneGrade stoneGrades[] = {{20'000, 0}, {100'000, 40}, {500'000, 70}};
