#pragma once

#include <gtest/gtest.h>

#include <ctime>
#include <utility>

#include "core/DateTime.h"

// Hour, weekday and date open pages and bring titles, so the servers of tests have a clock of their
// own. Each test begins at noon in China, on a Wednesday, and it goes on from there.
inline time_t FromNoon() {
  static time_t ahead;
  static const testing::TestInfo* test;
  const testing::TestInfo* running = testing::UnitTest::GetInstance()->current_test_info();
  if (std::exchange(test, running) != running)
    ahead = DateTime{2026, 12, 23, 12 - 8}.Seconds() - time(nullptr);
  return time(nullptr) + ahead;
}
