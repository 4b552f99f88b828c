/*
 * Converts between seconds since 1970 and calendar fields, and formats these as text. No time zone
 * is applied, so Seconds undoes FromSeconds exactly.
 */
#include "core/DateTime.h"

#include <fmt/format.h>

#include <chrono>

using namespace std::chrono;

// Returns the date and the time of day that are so many seconds after the beginning of 1970.
DateTime DateTime::FromSeconds(int64_t value) {
  const sys_seconds time{seconds{value}};
  // Rounds down, not towards zero, so that times before 1970 work: -1 gives 1969-12-31 23:59:59.
  const auto midnight = floor<days>(time);
  const year_month_day date{midnight};
  const hh_mm_ss clock{time - midnight};
  return {int{date.year()},
          static_cast<int>(unsigned{date.month()}),
          static_cast<int>(unsigned{date.day()}),
          static_cast<int>(clock.hours().count()),
          static_cast<int>(clock.minutes().count()),
          static_cast<int>(clock.seconds().count())};
}

int64_t DateTime::Seconds() const {
  const year_month_day date{std::chrono::year{year}, std::chrono::month(month),
                            std::chrono::day(day)};
  const auto midnight = sys_days{date};
  // Hours, minutes and seconds beyond their range carry over: hour 24 gives midnight of the next
  // day.
  return midnight.time_since_epoch() / 1s + hour * 3600 + minute * 60 + second;
}

int DateTime::DayOfWeek() const {
  // Second 0 falls on a Thursday, so it gives 4.
  const auto date = floor<days>(sys_seconds{seconds{Seconds()}});
  return static_cast<int>(weekday{date}.c_encoding());
}

std::string DateTime::Text() const {
  return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}", year, month, day, hour, minute, second);
}

std::string DateTime::DayText() const {
  return fmt::format("{}年{}月{}日", year, month, day);
}
