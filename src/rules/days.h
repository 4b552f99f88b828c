#pragma once

#include <cstdint>

// A day of the game begins at this hour in China.
constexpr int dawn = 6;

// DayOf returns the number of days since 1970, DawnOf the time when a day begins.
constexpr int DayOf(int64_t time) {
  return int((time + (8 - dawn) * 3600) / (24 * 3600));
}
constexpr int64_t DawnOf(int day) {
  return int64_t{day} * 24 * 3600 - (8 - dawn) * 3600;
}
