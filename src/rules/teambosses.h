#pragma once

// In the ghost hunt a team catches one ghost after the other. Each player is rewarded for up to
// ghostsOfPeriod ghosts in each half of the week.
constexpr int ghostHunt = 14002, ghostsOfPeriod = 10, anotherGhostPrice = 100;
constexpr int ghostsAnewOn = 5;  // a new half begins on Friday, and another one on Monday

// Returns how many seconds a player must wait between two attacks on the boss of a team.
constexpr int RestAfterTeamBoss(int dungeon) {
  return dungeon == ghostHunt ? 15 : 10;
}
