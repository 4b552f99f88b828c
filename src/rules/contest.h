#pragma once

#include <cstddef>

// The contest of the week. When it is at what says ContestWeek.

// Each so many levels have a list of their own. 0 for whoever has none.
constexpr int firstContestLevel = 45, lastContestLevel = 164;
constexpr int ContestListOf(int level) {
  constexpr int levels = 30;
  return level < firstContestLevel || level > lastContestLevel
             ? 0
             : (level - firstContestLevel) / levels + 1;
}

constexpr int pointsOfVictory = 5, pointsOfDefeat = 2;  // in challenges

// The finals: who meets there, and where the matches of each stage begin and the last one's end.
constexpr int contestFinalists = 16;
constexpr size_t matchesOfStage[] = {0, 8, 12, 14, 15};
constexpr size_t contestMatches = matchesOfStage[4];
constexpr int gamesToWin = 3, pointsOfGame = 10;

constexpr int contestStakes[] = {10, 15, 20};  // on a finalist
