#pragma once

#include <algorithm>
#include <cstdint>

// What it costs to level up and to evolve partners, and the highest level that they can reach.

// Returns how many coins the next level costs. reborn is the number of the partner's rebirths.
int64_t LevelCost(int level, int reborn);

// Returns the highest level of a partner who has evolved this many times.
int LevelLimit(int evolved);

// How many evolutions a partner can have before his first rebirth. Each rebirth allows the same
// number again.
constexpr int stepsPerRound = 9;
constexpr int EvolutionLimit(int reborn) {
  return stepsPerRound * (reborn + 1);
}
struct EvolutionCost {
  int pills, souls;  // the souls belong to this partner
};
EvolutionCost EvolutionCostOf(int evolved, int reborn);

// Each evolution makes a partner's talents stronger. A talent whose jinhuaLv1 is talentPerRebirth
// also grows with rebirths: for this talent a rebirth counts like ten evolutions. TalentProgress
// returns how many evolutions count for a talent.
constexpr int talentPerRebirth = 10;
template <class Talent>
bool IsByRebirth(const Talent& talent) {
  return talent.jinhuaLv1 == talentPerRebirth;
}
template <class Talent>
int TalentProgress(const Talent& talent, int evolved, int reborn) {
  return IsByRebirth(talent) ? std::max(evolved, talentPerRebirth * reborn) : evolved;
}

// The player can reset a partner who has at least this level. He gets back backOfGrowth percent of
// what the levels and evolutions have cost.
constexpr int leastLevelToReset = 10, backOfGrowth = 80;
// The player can also reset only a partner's training. He gets back this many percent of the items
// that it has cost.
constexpr int backOfTraining = 95;
