#pragma once

#include <compare>
#include <cstdint>
#include <string>

// A date and a time of day, without a time zone.
struct DateTime {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;

  static DateTime FromSeconds(int64_t seconds);
  static DateTime InChina(int64_t time) { return FromSeconds(time + 8 * 3600); }
  int64_t Seconds() const;

  int DayOfWeek() const;        // 0 is Sunday
  std::string Text() const;     // 2023-11-15 06:13:20
  std::string DayText() const;  // 2023年11月15日

  friend auto operator<=>(const DateTime&, const DateTime&) = default;
};
