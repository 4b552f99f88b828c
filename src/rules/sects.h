#pragma once

#include <cstdint>

constexpr int firstHiddenSect = 1030;
// Special sects can invite a player to join them. The game calls such an invitation a fate. The
// player pays stonesToDropFate stones to decline one.
constexpr int fatesAtMost = 12, stonesToDropFate = 2;

constexpr int tasksFromBoard = 10;  // how many a player can have at the same time
// On Sundays at this hour, members of a sect begin to fight for its offices.
constexpr int hourOfContest = 14;

constexpr int storesPerPill = 2;

// Members can fight the guardian of their sect's forbidden ground. New members have to wait.
constexpr int guardianFightsADay = 20, hoursUntilGuardian = 72;
constexpr int64_t guardianBands[] = {500'000, 5'000'000, 50'000'000, 500'000'000};
constexpr int MeritFor(int64_t damage) {
  int merit = 50;
  for (const int64_t band : guardianBands) merit += damage >= band ? 25 : 0;
  return merit;
}
