#pragma once

#include <cstdint>

constexpr int firstHiddenSect = 1030;
// How many sects a player can meet by fate, and how many arcane stones it takes to turn one down.
constexpr int fatesAtMost = 12, stonesToDropFate = 2;

constexpr int tasksFromBoard = 10;  // that a player can have at the same time
constexpr int hourOfContest = 14;   // on Sundays, when the contest for posts begins

// How much of its stores the sect uses up for each pill that it pays out.
constexpr int storesPerPill = 2;

// The guardian of the forbidden ground. New members have to wait before they may fight it. Each of
// the bands of damage adds to the merit that a fight brings.
constexpr int guardianFightsADay = 20, hoursUntilGuardian = 72;
constexpr int64_t guardianBands[] = {500'000, 5'000'000, 50'000'000, 500'000'000};
constexpr int MeritFor(int64_t damage) {
  int merit = 50;
  for (const int64_t band : guardianBands) merit += damage >= band ? 25 : 0;
  return merit;
}
