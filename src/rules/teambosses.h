#pragma once

// In the ghost hunt, a team fights one ghost after the other. In each half of the week, a player
// gets rewards for ten ghosts.
constexpr int ghostHunt = 14002, rewardedGhostsPerPeriod = 10, anotherGhostPrice = 100;
constexpr int secondResetWeekday = 5;  // a new half begins on Friday, and another one on Monday

// In seconds.
constexpr int RestAfterTeamBoss(int dungeon) {
  return dungeon == ghostHunt ? 15 : 10;
}
