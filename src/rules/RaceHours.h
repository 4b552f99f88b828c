#pragma once

#include <algorithm>

#include "core/DateTime.h"

// The races of the golden bulls, on which players bet. There is one in each of these hours, in
// Chinese time. The bulls get ready for a quarter of an hour, then they run. Betting is closed for
// the whole hour.
class RaceHours {
 public:
  static constexpr int hours[] = {12, 15, 18, 21};
  static constexpr int quarter = 15 * 60, preparation = quarter;

  explicit RaceHours(const DateTime& now)
      : second(now.hour * hour + now.minute * minute + now.second) {}

  bool IsOn() const { return std::ranges::count(hours, second / hour) > 0; }
  // Returns how many seconds ago this hour's race started. The number is negative while the bulls
  // are still getting ready.
  int SinceStart() const { return second % hour - preparation; }
  bool HasBegun() const { return IsOn() && SinceStart() >= 0; }
  // Returns how many seconds ago the latest race began. In the morning that is yesterday's last
  // race.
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
