#pragma once

// Prices in spirit stones: another attempt at an ordinary dungeon, and a sweep of the dungeon of
// the day.
constexpr int dungeonAttemptPrice = 100, dungeonSweepPrice = 50;

// The type (FubenData::type) of the dungeons that are open on a day of the week; 0 is Sunday.
constexpr int DungeonKindOn(int weekday) {
  return weekday >= 1 && weekday <= 5 ? 10 + weekday : 16;
}
