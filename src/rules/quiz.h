#pragma once

constexpr int questionsOfDay = 30;

// Returns how much literary merit the player gets for a right answer. The more right answers he has
// given today, the more he gets. A title can add `addedPercent` percent.
constexpr int MeritOfAnswer(int rightToday, int addedPercent) {
  return 15 * (rightToday + 1) * (100 + addedPercent) / 100;
}

constexpr int meritForAllRight = 500;
