#pragma once

constexpr int questionsOfDay = 30;

// Returns the literary merit for a right answer, which grows with each right answer that day.
constexpr int MeritOfAnswer(int rightToday, int addedPercent) {
  return 15 * (rightToday + 1) * (100 + addedPercent) / 100;
}

constexpr int meritForAllRight = 500;
