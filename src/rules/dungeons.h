#pragma once

// In spirit stones: one more attempt at an ordinary dungeon, and a sweep of the one of the day.
constexpr int dungeonAttemptPrice = 100, dungeonSweepPrice = 50;

// The kind that is open on a day of the week, 0 being Sunday.
constexpr int DungeonKindOn(int weekday) {
  return weekday >= 1 && weekday <= 5 ? 10 + weekday : 16;
}
