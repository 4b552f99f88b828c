#pragma once

#include <string>

#include "core/DateTime.h"

struct HuoDongData;

// When an activity of the calendar goes on, on the device's clock: between two dates, on some days
// of each month, or always.
//
//   const Period period(activity);
//   text.SetText("{}到{}", period.start.DayText(), period.end.DayText());
struct Period {
  explicit Period(const HuoDongData& activity);

  bool IsOpen() const { return state == State::Open; }

  enum class State { Before, Open, Over } state = State::Open;
  DateTime start, end;  // without a meaning for what goes on always
};

// The line that pages of the fair begin with.
std::string FairPeriod(int activityID);
