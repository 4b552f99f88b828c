#pragma once

constexpr int questionsOfDay = 30;

// What a right answer brings in literary merit: the more there are today, with this one, the more.
// A title may add to it.
constexpr int MeritOfAnswer(int rightToday, int addedPercent) {
  return 15 * (rightToday + 1) * (100 + addedPercent) / 100;
}

constexpr int meritForAllRight = 500;
