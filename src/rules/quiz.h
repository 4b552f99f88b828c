#pragma once

constexpr int questionsOfDay = 30;

// Returns the literary merit for a right answer in the daily quiz. It grows with rightToday, the
// number of right answers that day including this one. A title may add some percent.
constexpr int MeritOfAnswer(int rightToday, int addedPercent) {
  return 15 * (rightToday + 1) * (100 + addedPercent) / 100;
}

constexpr int meritForAllRight = 500;
