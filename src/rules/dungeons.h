#pragma once

// In spirit stones. A sweep gives the dungeon's rewards without a fight.
constexpr int dungeonAttemptPrice = 100, dungeonSweepPrice = 50;

// Returns the type of dungeons that is open on a weekday, where 0 is Sunday.
constexpr int DungeonKindOn(int weekday) {
  return weekday >= 1 && weekday <= 5 ? 10 + weekday : 16;
}
