#pragma once

#include <cstdint>

constexpr int firstHiddenSect = 1030;
// Some sects take a player in only after a chance encounter. A player can have fatesAtMost such
// encounters in his life. Declining one costs stonesToDropFate arcane stones.
constexpr int fatesAtMost = 12, stonesToDropFate = 2;

constexpr int tasksFromBoard = 10;  // how many a player can have at the same time
// The contest for the offices in a sect begins on Sundays at this hour.
constexpr int hourOfContest = 14;

// The sect pays its members pills. Each pill uses up this much of the sect's supplies.
constexpr int storesPerPill = 2;

// The guardian of the sect's forbidden ground is a boss for its members. New members have to wait
// for some time before they can fight it. The more damage a fight does, the more merit it brings.
// The steps are in guardianBands.
constexpr int guardianFightsADay = 20, hoursUntilGuardian = 72;
constexpr int64_t guardianBands[] = {500'000, 5'000'000, 50'000'000, 500'000'000};
constexpr int MeritFor(int64_t damage) {
  int merit = 50;
  for (const int64_t band : guardianBands) merit += damage >= band ? 25 : 0;
  return merit;
}
