#pragma once

// Teams catch one ghost after the other. A player is rewarded for so many in each half of the week.
// For spirit stones he gets another ghost at once.
constexpr int ghostHunt = 14002, ghostsOfPeriod = 10, anotherGhostPrice = 100;
constexpr int ghostsAnewOn = 5;  // Friday begins the second half, Monday the first

// The pause between two attacks of a player, in seconds.
constexpr int RestAfterTeamBoss(int dungeon) {
  return dungeon == ghostHunt ? 15 : 10;
}
