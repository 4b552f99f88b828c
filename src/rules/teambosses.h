#pragma once

// In the ghost hunt, teams fight ghosts. In each half of the week, ten of them bring rewards.
constexpr int ghostHunt = 14002, rewardedGhostsPerPeriod = 10, anotherGhostPrice = 100;
constexpr int secondResetWeekday = 5;  // a new half begins on Friday, and another one on Monday

// In seconds.
constexpr int RestAfterTeamBoss(int dungeon) {
  return dungeon == ghostHunt ? 15 : 10;
}
