#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "protocol/gearwork.h"
#include "rules/goods.h"

// Magic treasures (fabao), which heroes wear. `rises` counts their ascension and later rebirths.
namespace Treasure {

// The highest level that a treasure can reach, before and after its ascension.
constexpr int32_t lastLevel = 40, lastLevelAscended = 45;
constexpr int32_t LastLevel(int32_t rises) {
  return rises < 1 ? lastLevel : lastLevelAscended;
}
constexpr int32_t GrowthNeeded(int32_t usual, int32_t rises) {
  return rises < 1 ? usual : usual * 3 / 2;
}
constexpr int32_t mostGatherings = 10;  // with one tap

// After 150 draws, the level of a treasure's skill is certain to be at least 3.
constexpr int32_t skillPool = 10001, rollsUntilSure = 150, sureLevel = 3;
constexpr size_t mostSkills = 6;
constexpr int32_t infusionPrice = 1000;  // in spirit stones

// Returns the item for a refinement by blood. kind is a value of BloodRefining.
constexpr int32_t RefiningItem(int32_t kind) {
  return Goods::firstBloodItem + kind - BloodRefining::Direction;
}
constexpr int32_t firstRealmOfPercent = 64;
constexpr int32_t mostPercent = 5000;  // for each property, in hundredths of a percent
inline bool AreAllAtMost(const std::vector<int32_t>& percents) {
  return !percents.empty() && std::ranges::min(percents) >= mostPercent;
}
// Returns how often a property can be refined. `usual` is the number before the ascension.
constexpr int32_t MostRefinings(int32_t usual, int32_t level, int32_t rises) {
  return rises < 1 ? usual : usual + std::clamp(level, lastLevel, lastLevelAscended) - lastLevel;
}

// What the ascension and a rebirth of a treasure cost, as item ids and counts.
constexpr std::pair<int32_t, int32_t> ascensionPrice[] = {{Goods::goldMother, 20},
                                                          {Goods::treasureSoul, 20},
                                                          {Goods::ascensionFruit, 100},
                                                          {Goods::challengeCharm, 1}};
constexpr std::pair<int32_t, int32_t> rebirthPrice[] = {
    {Goods::goldMother, 200},   {Goods::treasureSoul, 200}, {Goods::ascensionFruit, 1000},
    {Goods::challengeCharm, 5}, {Goods::primalStone, 1000}, {Goods::arcaneStone, 1000}};

constexpr int32_t inheritancePrice = 500;  // in spirit stones

// A treasure's part gets a hidden property at this level, and another at twice the level.
constexpr int32_t levelsPerHidden = 10, leastLevelToCopy = 2 * levelsPerHidden;
// The prices for copying the first hidden property over the second, and the reverse.
constexpr int32_t stonesToCopy[] = {24, 16};

}  // namespace Treasure
