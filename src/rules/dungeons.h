#pragma once

// Prices in spirit stones. A sweep gives the rewards of the dungeon of the day without a fight.
constexpr int dungeonAttemptPrice = 100, dungeonSweepPrice = 50;

// Each weekday has its own type of dungeons (FubenData::type), and the weekend has one. Returns the
// type for a weekday from 0, which is Sunday.
constexpr int DungeonKindOn(int weekday) {
  return weekday >= 1 && weekday <= 5 ? 10 + weekday : 16;
}
