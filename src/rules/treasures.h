#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "protocol/gearwork.h"
#include "rules/goods.h"

// Heroes wear magic treasures (fabao). A treasure can ascend once and then be reborn several times.
// `rises` is the number of these steps, so it is 0 for a new treasure.
namespace Treasure {
constexpr size_t propertyCount = 9;  // how many each treasure has, beginning with its attack
constexpr int32_t lastLevel = 40, lastLevelAscended = 45;
constexpr int32_t LastLevel(int32_t rises) {
  return rises < 1 ? lastLevel : lastLevelAscended;
}
constexpr int32_t GrowthNeeded(int32_t usual, int32_t rises) {
  return rises < 1 ? usual : usual * 3 / 2;
}
constexpr int32_t mostGatherings = 10;  // with one tap

// The player can draw a random skill for a treasure. After `rollsUntilSure` draws, the next skill
// is certain to have at least the level `sureLevel`.
constexpr int32_t skillPool = 10001, rollsUntilSure = 150, sureLevel = 3;
constexpr size_t mostSkills = 6;
constexpr int32_t infusionPrice = 1000;  // in spirit stones

// Returns which item a treasure's refining with blood costs besides a treasure soul.
constexpr int32_t RefiningItem(int32_t kind) {  // a value of BloodRefining
  return Goods::firstBloodItem + kind - BloodRefining::Direction;
}
constexpr int32_t firstRealmOfPercent = 64;
constexpr int32_t mostPercent = 5000;  // for each property, in hundredths of a percent
inline bool AreAllMaxed(const std::vector<int32_t>& percents) {
  return !percents.empty() && std::ranges::min(percents) >= mostPercent;
}
// Returns how often each property of a treasure can be refined. `usual` is the number before the
// treasure has ascended. Afterwards, each level above lastLevel allows one more refining.
constexpr int32_t MostRefinings(int32_t usual, int32_t level, int32_t rises) {
  return rises < 1 ? usual : usual + std::clamp(level, lastLevel, lastLevelAscended) - lastLevel;
}

constexpr std::pair<int32_t, int32_t> ascensionPrice[] = {{Goods::goldMother, 20},
                                                          {Goods::treasureSoul, 20},
                                                          {Goods::ascensionFruit, 100},
                                                          {Goods::challengeCharm, 1}};
constexpr std::pair<int32_t, int32_t> rebirthPrice[] = {
    {Goods::goldMother, 200},   {Goods::treasureSoul, 200}, {Goods::ascensionFruit, 1000},
    {Goods::challengeCharm, 5}, {Goods::primalStone, 1000}, {Goods::arcaneStone, 1000}};

constexpr int32_t inheritancePrice = 500;  // in spirit stones

// A treasure's part gets a hidden property at this enhancement level, and another at twice as much.
constexpr int32_t levelsPerHidden = 10, leastLevelToCopy = 2 * levelsPerHidden;
// The price for replacing the second hidden property by a copy of the first one, and vice versa.
constexpr int32_t stonesToCopy[] = {24, 16};
}  // namespace Treasure
