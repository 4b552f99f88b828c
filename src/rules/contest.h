#pragma once

#include <cstddef>

// The players in the weekly contest are divided into groups by their level. Returns the number of
// the group for `level`, or 0 if players of this level can't take part.
constexpr int firstContestLevel = 45, lastContestLevel = 164;
constexpr int ContestListOf(int level) {
  constexpr int levels = 30;
  return level < firstContestLevel || level > lastContestLevel
             ? 0
             : (level - firstContestLevel) / levels + 1;
}

constexpr int pointsOfVictory = 5, pointsOfDefeat = 2;  // for a challenge before the finals

constexpr int contestFinalists = 16;
// The finals have four stages with 8, 4, 2 and 1 matches. The matches are numbered from 0 to 14:
// the first stage begins with match 0, the second with match 8, and so on.
constexpr size_t firstMatchOfStage[] = {0, 8, 12, 14, 15};
constexpr size_t contestMatches = firstMatchOfStage[4];
constexpr int gamesToWin = 3, pointsOfGame = 10;

constexpr int contestStakes[] = {10, 15, 20};  // how many points a player can bet on a finalist
