#pragma once

// Prices in spirit stones for another attempt at an ordinary dungeon, and for a sweep of the day's
// dungeon. A sweep gives the rewards without a fight, and is free in ordinary dungeons.
constexpr int dungeonAttemptPrice = 100, dungeonSweepPrice = 50;

// Each day has its own dungeon. Returns its FubenData::type, from 11 on Monday to 16 on Saturday
// and Sunday. `weekday` is 0 on Sunday.
constexpr int DungeonKindOn(int weekday) {
  return weekday >= 1 && weekday <= 5 ? 10 + weekday : 16;
}
