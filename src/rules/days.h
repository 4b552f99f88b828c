#pragma once

#include <cstdint>

// A day of the game begins at this hour in China.
constexpr int dawn = 6;

// A day of the game begins at 6:00 in China. Times are in seconds since 1970.
constexpr int DayOf(int64_t time) {
  return int((time + (8 - dawn) * 3600) / (24 * 3600));
}
constexpr int64_t DawnOf(int day) {
  return int64_t{day} * 24 * 3600 - (8 - dawn) * 3600;
}
