#pragma once

constexpr int questionsOfDay = 30;

// The literary merit for a right answer. It grows with the number of right answers that day, this
// one included. A title may add some percent.
constexpr int MeritOfAnswer(int rightToday, int addedPercent) {
  return 15 * (rightToday + 1) * (100 + addedPercent) / 100;
}

constexpr int meritForAllRight = 500;
