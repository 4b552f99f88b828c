#pragma once

#include <cstddef>

// The rules of the weekly contest between players. ContestWeek has its schedule.

// Players compete in lists of similar level. Returns the list from 1, or 0 for none.
constexpr int firstContestLevel = 45, lastContestLevel = 164;
constexpr int ContestListOf(int level) {
  constexpr int levels = 30;
  return level < firstContestLevel || level > lastContestLevel
             ? 0
             : (level - firstContestLevel) / levels + 1;
}

constexpr int pointsOfVictory = 5, pointsOfDefeat = 2;  // for a challenge before the finals

// The index of the first match in each stage of the finals, then the number of all matches.
constexpr int contestFinalists = 16;
constexpr size_t matchesOfStage[] = {0, 8, 12, 14, 15};
constexpr size_t contestMatches = matchesOfStage[4];
constexpr int gamesToWin = 3, pointsOfGame = 10;

constexpr int contestStakes[] = {10, 15, 20};  // how many points a player can bet on a finalist
