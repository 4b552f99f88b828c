#pragma once

#include <gtest/gtest.h>

#include <ctime>
#include <utility>

#include "core/DateTime.h"

// The clock of the servers in tests. It begins at noon on a Wednesday in China for each test,
// because some pages open only at certain hours or on certain days.
inline time_t FromNoon() {
  static time_t ahead;
  static const testing::TestInfo* test;
  const testing::TestInfo* running = testing::UnitTest::GetInstance()->current_test_info();
  if (std::exchange(test, running) != running)
    ahead = DateTime{2026, 12, 23, 12 - 8}.Seconds() - time(nullptr);
  return time(nullptr) + ahead;
}
