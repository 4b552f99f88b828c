#pragma once

#include <cstdint>

constexpr int firstHiddenSect = 1030;
// How many chance encounters with sects a player can have, and the price for declining one.
constexpr int fatesAtMost = 12, stonesToDropFate = 2;

constexpr int tasksFromBoard = 10;  // how many a player can have at the same time
// The contest for the offices in a sect begins on Sundays at this hour.
constexpr int hourOfContest = 14;

// How much of the sect's supplies each pill for a member uses up.
constexpr int storesPerPill = 2;

// Members fight the guardian of their sect's forbidden ground. New members have to wait.
constexpr int guardianFightsADay = 20, hoursUntilGuardian = 72;
constexpr int64_t guardianBands[] = {500'000, 5'000'000, 50'000'000, 500'000'000};
// Returns the merit for a fight, which grows with the damage.
constexpr int MeritFor(int64_t damage) {
  int merit = 50;
  for (const int64_t band : guardianBands) merit += damage >= band ? 25 : 0;
  return merit;
}
