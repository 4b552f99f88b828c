#pragma once

#include <cstddef>

// The rules of the weekly contest. Its schedule is in ContestWeek.

// Players compete in lists, each for a range of levels. 0 for a player who belongs to none.
constexpr int firstContestLevel = 45, lastContestLevel = 164;
constexpr int ContestListOf(int level) {
  constexpr int levels = 30;
  return level < firstContestLevel || level > lastContestLevel
             ? 0
             : (level - firstContestLevel) / levels + 1;
}

constexpr int pointsOfVictory = 5, pointsOfDefeat = 2;  // in challenges

// The finals: the number of finalists, and the first match of each stage. The last number is the
// end.
constexpr int contestFinalists = 16;
constexpr size_t matchesOfStage[] = {0, 8, 12, 14, 15};
constexpr size_t contestMatches = matchesOfStage[4];
constexpr int gamesToWin = 3, pointsOfGame = 10;

constexpr int contestStakes[] = {10, 15, 20};  // the points that can be bet on a finalist
