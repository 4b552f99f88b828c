#pragma once

#include <algorithm>

#include "core/DateTime.h"
#include "rules/days.h"

// The schedule of the weekly contest. Its times are in minutes since Monday at 6:00, Chinese time.
class ContestWeek {
 public:
  static constexpr int hour = 60, day = 24 * hour, dawn = ::dawn * hour;
  static constexpr int entriesEnd = 4 * day + 6 * hour;  // Friday at noon
  static constexpr int challengesBegin = 2 * day;        // Wednesday at 6:00
  static constexpr int challengesEnd = 5 * day;          // Saturday at 6:00
  // The finals have four stages, each an hour long: on Saturday and Sunday at 13:00 and 19:00.
  // These are 7 and 13 hours after the beginning of the day, because here a day begins at 6:00.
  static constexpr int stages[] = {5 * day + 7 * hour, 5 * day + 13 * hour, 6 * day + 7 * hour,
                                   6 * day + 13 * hour};

  explicit ContestWeek(int64_t now) {  // server time in seconds
    constexpr int64_t firstMonday = (4 * day + dawn) * 60, length = 7 * day * 60;
    const int64_t since = DateTime::InChina(now).Seconds() - firstMonday;
    week = static_cast<int>(since / length);
    minute = static_cast<int>(since % length / 60);
    begin = now - since % length;
  }

  bool TakesEntries() const { return minute < entriesEnd; }
  bool HasChallenges() const { return minute >= challengesBegin && minute < challengesEnd; }
  bool HasFinals() const { return minute >= challengesEnd; }
  int StagesBegun() const { return StagesSince(0); }
  int StagesOver() const { return StagesSince(hour); }
  // Returns which stage of the finals takes place now or comes next, from 1.
  int Stage() const { return std::min(StagesOver() + 1, static_cast<int>(std::size(stages))); }

  int SecondsAt(int minuteOfWeek) const {  // server time in seconds
    return static_cast<int>(begin + int64_t{minuteOfWeek} * 60);
  }

  int week, minute;

 private:
  int StagesSince(int later) const {
    return static_cast<int>(
        std::ranges::count_if(stages, [=, this](int start) { return minute >= start + later; }));
  }

  int64_t begin;
};
