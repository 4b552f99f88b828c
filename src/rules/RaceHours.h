#pragma once

#include <algorithm>

#include "core/DateTime.h"

// Golden bulls race in these hours (Chinese time). When such an hour has begun, nobody can bet.
class RaceHours {
 public:
  static constexpr int hours[] = {12, 15, 18, 21};
  static constexpr int quarter = 15 * 60, preparation = quarter;

  explicit RaceHours(const DateTime& now)
      : second(now.hour * hour + now.minute * minute + now.second) {}

  bool IsOn() const { return std::ranges::count(hours, second / hour) > 0; }
  // Returns the seconds since this hour's race has started, or a negative number before that.
  int SinceStart() const { return second % hour - preparation; }
  bool HasBegun() const { return IsOn() && SinceStart() >= 0; }
  // Returns the seconds since the newest race has started, which may have been yesterday.
  int SinceLast() const {
    int last = hours[std::size(hours) - 1] * hour + preparation - day;
    for (const int each : hours)
      if (each * hour + preparation <= second) last = each * hour + preparation;
    return second - last;
  }
  int ToNext() const {  // seconds until the next race hour begins
    for (const int each : hours)
      if (second < each * hour) return each * hour - second;
    return day + hours[0] * hour - second;
  }

 private:
  static constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;

  int second;  // of the day
};
