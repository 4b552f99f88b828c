#pragma once

// Prices in spirit stones for another attempt, and for a sweep, which gives the dungeon's rewards
// without a fight.
constexpr int dungeonAttemptPrice = 100, dungeonSweepPrice = 50;

// Each day has its own dungeon. Returns its FubenData::type, from 11 on Monday to 16 on Saturday
// and Sunday. `weekday` is 0 on Sunday.
constexpr int DungeonKindOn(int weekday) {
  return weekday >= 1 && weekday <= 5 ? 10 + weekday : 16;
}
