#pragma once

#include <ctime>

#include "core/DateTime.h"

// Hour, weekday and date open pages and bring titles, so the servers of tests have a clock of their
// own. It begins at noon in China, on a Wednesday, and goes on from there.
inline time_t FromNoon() {
  static const time_t ahead = DateTime{2026, 12, 23, 12 - 8}.Seconds() - time(nullptr);
  return time(nullptr) + ahead;
}
