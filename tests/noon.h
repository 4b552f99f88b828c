#pragma once

#include <gtest/gtest.h>

#include <ctime>
#include <utility>

#include "core/DateTime.h"

// Returns the time of the servers in tests. For each test it begins at noon on a Wednesday in
// China, because some pages open only at certain hours or on certain days.
inline time_t FromNoon() {
  constexpr int hoursOfChina = 8;  // ahead of universal time
  static time_t ahead;             // of the real time
  static const testing::TestInfo* test;
  const testing::TestInfo* running = testing::UnitTest::GetInstance()->current_test_info();
  if (std::exchange(test, running) != running)
    ahead = DateTime{2026, 12, 23, 12 - hoursOfChina}.Seconds() - time(nullptr);
  return time(nullptr) + ahead;
}
