#pragma once

#include <algorithm>
#include <cstdint>

// What it costs to level up and to evolve partners.

// Returns how many coins the next level costs after this many rebirths.
int64_t LevelCost(int level, int reborn);

// Returns the highest level of a partner, which rises with each of his evolutions.
int LevelLimit(int evolved);

// How many evolutions a partner can have before his first rebirth, and after each one.
constexpr int stepsPerRound = 9;
constexpr int EvolutionLimit(int reborn) {
  return stepsPerRound * (reborn + 1);
}
struct EvolutionCost {
  int pills, souls;  // the souls belong to this partner
};
EvolutionCost EvolutionCostOf(int evolved, int reborn);

// Evolutions strengthen a partner's talents. For some talents a rebirth counts like ten evolutions.
constexpr int talentPerRebirth = 10;
template <class Talent>
bool IsByRebirth(const Talent& talent) {
  return talent.jinhuaLv1 == talentPerRebirth;
}
template <class Talent>
int TalentProgress(const Talent& talent, int evolved, int reborn) {
  return IsByRebirth(talent) ? std::max(evolved, talentPerRebirth * reborn) : evolved;
}

// The player can reset a partner, and gets back 80% of what his growth has cost.
constexpr int leastLevelToReset = 10, backOfGrowth = 80;
// How many percent of the items used for a partner's training come back at the reset.
constexpr int backOfTraining = 95;
