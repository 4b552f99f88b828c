#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "protocol/gearwork.h"
#include "rules/goods.h"

// Magic treasures. `rises` counts their ascension, which comes first, and their rebirths.
namespace Treasure {

// The highest level that a treasure reaches by gathering energy, before and after its ascension.
constexpr int32_t lastLevel = 40, lastLevelAscended = 45;
constexpr int32_t LastLevel(int32_t rises) {
  return rises < 1 ? lastLevel : lastLevelAscended;
}
constexpr int32_t GrowthNeeded(int32_t usual, int32_t rises) {
  return rises < 1 ? usual : usual * 3 / 2;
}
constexpr int32_t mostGatherings = 10;  // at once

// The additional skills of a treasure: the pool of proPoolData that they are drawn from, and after
// how many draws their level is certain to be sureLevel at least.
constexpr int32_t skillPool = 10001, rollsUntilSure = 150, sureLevel = 3;
constexpr size_t mostSkills = 6;
constexpr int32_t infusionPrice = 1000;  // in spirit stones

// The item that refining by blood takes, besides a treasure soul.
constexpr int32_t RefiningItem(int32_t kind) {
  return Goods::firstBloodItem + kind - BloodRefining::Direction;
}
constexpr int32_t firstRealmOfPercent = 64;
constexpr int32_t mostPercent = 5000;  // in hundredths of a percent, for each property
// Whether all properties have reached it.
inline bool AreAllAtMost(const std::vector<int32_t>& percents) {
  return !percents.empty() && std::ranges::min(percents) >= mostPercent;
}
// How often a property can be refined. After the ascension each level above lastLevel allows one
// more time.
constexpr int32_t MostRefinings(int32_t usual, int32_t level, int32_t rises) {
  return rises < 1 ? usual : usual + std::clamp(level, lastLevel, lastLevelAscended) - lastLevel;
}

// Prices as items and their counts.
constexpr std::pair<int32_t, int32_t> ascensionPrice[] = {{Goods::goldMother, 20},
                                                          {Goods::treasureSoul, 20},
                                                          {Goods::ascensionFruit, 100},
                                                          {Goods::challengeCharm, 1}};
constexpr std::pair<int32_t, int32_t> rebirthPrice[] = {
    {Goods::goldMother, 200},   {Goods::treasureSoul, 200}, {Goods::ascensionFruit, 1000},
    {Goods::challengeCharm, 5}, {Goods::primalStone, 1000}, {Goods::arcaneStone, 1000}};

constexpr int32_t inheritancePrice = 500;  // in spirit stones

// A part of a treasure gets a hidden property after so many levels, and a second one after as many
// again. stonesToCopy is the price of copying the first one over the second, and the other way
// round.
constexpr int32_t levelsPerHidden = 10, leastLevelToCopy = 2 * levelsPerHidden;
constexpr int32_t stonesToCopy[] = {24, 16};

}  // namespace Treasure
