#pragma once

#include <cstdint>

constexpr int32_t playsOfRecital = 120;

struct RecitalGrade {
  int32_t price;           // in spirit stones
  int32_t secondsPerPlay;  // the player is rewarded for each play
};
constexpr RecitalGrade recitalGrades[] = {{200, 3000}, {500, 2400}, {1000, 1800}};
