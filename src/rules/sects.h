#pragma once

#include <cstdint>

constexpr int firstHiddenSect = 1030;
// So many sects find a player by fate. One of them goes for so many arcane stones.
constexpr int fatesAtMost = 12, stonesToDropFate = 2;

constexpr int tasksFromBoard = 10;  // at the same time
constexpr int hourOfContest = 14;   // on Sundays, until midnight

// The sect makes each of the pills that it pays from so much of its stores.
constexpr int storesPerPill = 2;

// The beast that guards the forbidden ground, which new members have to wait for. Whoever does more
// damage earns more merit.
constexpr int guardianFightsADay = 20, hoursUntilGuardian = 72;
constexpr int64_t guardianBands[] = {500'000, 5'000'000, 50'000'000, 500'000'000};
constexpr int MeritFor(int64_t damage) {
  int merit = 50;
  for (const int64_t band : guardianBands) merit += damage >= band ? 25 : 0;
  return merit;
}
