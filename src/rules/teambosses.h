#pragma once

// Ghosts are caught in teams, one after the other. So many a period are paid for, and another one
// is found at once for spirit stones.
constexpr int ghostHunt = 14002, ghostsOfPeriod = 10, anotherGhostPrice = 100;
constexpr int ghostsAnewOn = 5;  // and on each Monday, the first day of the week

// Until the same player may attack such a boss again, in seconds.
constexpr int RestAfterTeamBoss(int dungeon) {
  return dungeon == ghostHunt ? 15 : 10;
}
