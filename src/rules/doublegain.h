#pragma once

#include <cstdint>

// New players earn double experience for some days, and for more days if their server is older.
constexpr bool IsServerYoung(int32_t now, int32_t opened) {
  return now - opened < 30 * 24 * 3600;
}

constexpr int32_t mostDaysOfDoubleGain = 45;
constexpr int32_t DaysOfDoubleGain(int32_t now, int32_t opened, int32_t created) {
  const int32_t late = (created - opened) / (24 * 3600);  // in days
  return IsServerYoung(now, opened) ? 3 : late < 28 ? 15 : 15 + (late - 30) / 3;
}
