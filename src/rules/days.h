#pragma once

#include <cstdint>

// In the game, a new day begins at this hour (Chinese time).
constexpr int dawn = 6;

// DayOf returns the number of the day at this time, counted from 1970. DawnOf returns the time at
// which a day begins. The 8 is there because Chinese time is 8 hours ahead of UTC.
constexpr int DayOf(int64_t time) {
  return int((time + (8 - dawn) * 3600) / (24 * 3600));
}
constexpr int64_t DawnOf(int day) {
  return int64_t{day} * 24 * 3600 - (8 - dawn) * 3600;
}
