#pragma once

#include <algorithm>
#include <cstdint>

// What partners need to grow, and how far they can.

// Returns the coins that the step from a level to the next costs.
int64_t LevelCost(int level, int reborn);

// Returns the highest level of a partner who has evolved so many times.
int LevelLimit(int evolved);

// A partner can evolve by so many steps, and by as many more after each rebirth.
constexpr int stepsPerRound = 9;
constexpr int EvolutionLimit(int reborn) {
  return stepsPerRound * (reborn + 1);
}
struct EvolutionCost {
  int pills, souls;  // the souls are the partner's own
};
EvolutionCost EvolutionCostOf(int evolved, int reborn);

// Evolution raises a partner's talents. The one whose row begins with this number also rises by
// rebirths, each of which counts like so many evolutions. TalentProgress returns what to compare
// with the row.
constexpr int talentPerRebirth = 10;
template <class Talent>
bool IsByRebirth(const Talent& talent) {
  return talent.jinhuaLv1 == talentPerRebirth;
}
template <class Talent>
int TalentProgress(const Talent& talent, int evolved, int reborn) {
  return IsByRebirth(talent) ? std::max(evolved, talentPerRebirth * reborn) : evolved;
}

// A partner can be reset. The player gets back so many percent of what levels and evolution took.
constexpr int leastLevelToReset = 10, backOfGrowth = 80;
// The same for a reset of the training alone.
constexpr int backOfTraining = 95;
