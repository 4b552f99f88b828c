#pragma once

// Prices in spirit stones. A sweep gives the rewards of the dungeon of the day without a fight.
constexpr int dungeonAttemptPrice = 100, dungeonSweepPrice = 50;

// Returns the type (FubenData::type) of the dungeons that are open on a weekday. 0 is Sunday.
constexpr int DungeonKindOn(int weekday) {
  return weekday >= 1 && weekday <= 5 ? 10 + weekday : 16;
}
