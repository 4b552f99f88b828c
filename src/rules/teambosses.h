#pragma once

// A team hunts one ghost after the other. Ten of them bring rewards in each half week.
constexpr int ghostHunt = 14002, ghostsOfPeriod = 10, anotherGhostPrice = 100;
constexpr int ghostsAnewOn = 5;  // a new half begins on Friday, and another one on Monday

// Returns the seconds between a player's attacks on the boss of a team.
constexpr int RestAfterTeamBoss(int dungeon) {
  return dungeon == ghostHunt ? 15 : 10;
}
