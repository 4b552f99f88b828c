#pragma once

#include <algorithm>
#include <cstdint>

// What partners need to grow, and how far they can.

// Coins from that level to the next.
int64_t LevelCost(int level, int reborn);

// How high evolution lets him rise.
int LevelLimit(int evolved);

// So many steps of evolution make a round, and each rebirth allows one more.
constexpr int stepsPerRound = 9;
constexpr int EvolutionLimit(int reborn) {
  return stepsPerRound * (reborn + 1);
}
struct EvolutionCost {
  int pills, souls;  // the souls are the partner's own
};
EvolutionCost EvolutionCostOf(int evolved, int reborn);

// Evolution raises their talents, and rebirths the one that begins with the first of them. How far
// somebody has come with that one, as its row counts it.
constexpr int talentPerRebirth = 10;
template <class Talent>
bool IsByRebirth(const Talent& talent) {
  return talent.jinhuaLv1 == talentPerRebirth;
}
template <class Talent>
int TalentProgress(const Talent& talent, int evolved, int reborn) {
  return IsByRebirth(talent) ? std::max(evolved, talentPerRebirth * reborn) : evolved;
}

// Whoever begins anew gets back so many percent of what his levels and his evolution took.
constexpr int leastLevelToReset = 10, backOfGrowth = 80;
// The same of his training alone.
constexpr int backOfTraining = 95;
