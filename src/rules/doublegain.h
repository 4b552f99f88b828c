#pragma once

#include <cstdint>

// A new player earns double experience for some days. On a server that is older than a month he
// does so for longer, because he has to catch up: the later he came, the more days.
constexpr bool IsServerYoung(int32_t now, int32_t opened) {
  return now - opened < 30 * 24 * 3600;
}

constexpr int32_t mostDaysOfDoubleGain = 45;
constexpr int32_t DaysOfDoubleGain(int32_t now, int32_t opened, int32_t created) {
  const int32_t late = (created - opened) / (24 * 3600);  // in days
  return IsServerYoung(now, opened) ? 3 : late < 28 ? 15 : 15 + (late - 30) / 3;
}
