#pragma once

#include <algorithm>
#include <cstdint>

// Returns what it costs to raise a partner from this level to the next, in coins.
int64_t LevelCost(int level, int reborn);

int LevelLimit(int evolved);

// How often a partner can evolve before his first rebirth, and again after each rebirth.
constexpr int stepsPerRound = 9;
constexpr int EvolutionLimit(int reborn) {
  return stepsPerRound * (reborn + 1);
}
struct EvolutionCost {
  int pills, souls;  // the souls belong to this partner
};
EvolutionCost EvolutionCostOf(int evolved, int reborn);

// A talent of a partner improves when he has evolved often enough. If its `jinhuaLv1` is 10, it
// also improves when he is reborn, because each rebirth then counts as ten evolutions.
constexpr int talentPerRebirth = 10;
template <class Talent>
bool IsByRebirth(const Talent& talent) {
  return talent.jinhuaLv1 == talentPerRebirth;
}
template <class Talent>
int TalentProgress(const Talent& talent, int evolved, int reborn) {
  return IsByRebirth(talent) ? std::max(evolved, talentPerRebirth * reborn) : evolved;
}

// The player can set a partner back to level 1. Then he gets back `percentBackOfGrowth` percent of
// what the partner's levels and evolutions have cost.
constexpr int leastLevelToReset = 10, percentBackOfGrowth = 80;
// If the player resets a partner's trained skills, he gets back this percentage of the items spent.
constexpr int percentBackOfTraining = 95;
