#pragma once

#include <algorithm>

#include "core/DateTime.h"

// The races of the golden bulls, one in each of these hours in China. For a quarter of an hour the
// bulls get ready, then they run. Nobody can bet during the whole hour.
class RaceHours {
 public:
  static constexpr int hours[] = {12, 15, 18, 21};
  static constexpr int quarter = 15 * 60, preparation = quarter;

  explicit RaceHours(const DateTime& now)
      : second(now.hour * hour + now.minute * minute + now.second) {}

  bool IsOn() const { return std::ranges::count(hours, second / hour) > 0; }
  int SinceStart() const { return second % hour - preparation; }  // negative until it starts
  bool HasBegun() const { return IsOn() && SinceStart() >= 0; }
  // How many seconds ago the last race began, which may have been yesterday's.
  int SinceLast() const {
    int last = hours[std::size(hours) - 1] * hour + preparation - day;
    for (const int each : hours)
      if (each * hour + preparation <= second) last = each * hour + preparation;
    return second - last;
  }
  int ToNext() const {  // seconds until the next of these hours
    for (const int each : hours)
      if (second < each * hour) return each * hour - second;
    return day + hours[0] * hour - second;
  }

 private:
  static constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;

  int second;  // of the day
};
