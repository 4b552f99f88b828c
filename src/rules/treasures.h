#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "protocol/gearwork.h"
#include "rules/goods.h"

// Magic treasures. They rise once by ascension, and then by rebirths.
namespace Treasure {

// How far energy raises its level.
constexpr int32_t lastLevel = 40, lastLevelAscended = 45;
constexpr int32_t LastLevel(int32_t rises) {
  return rises < 1 ? lastLevel : lastLevelAscended;
}
constexpr int32_t GrowthNeeded(int32_t usual, int32_t rises) {
  return rises < 1 ? usual : usual * 3 / 2;
}
constexpr int32_t mostGatherings = 10;  // at once

// Skills that it has beside its own. The pool that they are drawn from, and after how many times
// their level is good for certain.
constexpr int32_t skillPool = 10001, rollsUntilSure = 150, sureLevel = 3;
constexpr size_t mostSkills = 6;
constexpr int32_t infusionPrice = 1000;  // in spirit stones

// Refining by blood takes a soul and one of these.
constexpr int32_t RefiningItem(int32_t kind) {
  return Goods::firstBloodItem + kind - BloodRefining::Direction;
}
constexpr int32_t firstRealmOfPercent = 64;
constexpr int32_t mostPercent = 5000;  // in hundredths, of each property
// Whether all of them have come so far.
inline bool AreAllAtMost(const std::vector<int32_t>& percents) {
  return !percents.empty() && std::ranges::min(percents) >= mostPercent;
}
// How often a property can be refined at most.
constexpr int32_t MostRefinings(int32_t usual, int32_t level, int32_t rises) {
  return rises < 1 ? usual : usual + std::clamp(level, lastLevel, lastLevelAscended) - lastLevel;
}

// Items, and how many of them.
constexpr std::pair<int32_t, int32_t> ascensionPrice[] = {{Goods::goldMother, 20},
                                                          {Goods::treasureSoul, 20},
                                                          {Goods::ascensionFruit, 100},
                                                          {Goods::challengeCharm, 1}};
constexpr std::pair<int32_t, int32_t> rebirthPrice[] = {
    {Goods::goldMother, 200},   {Goods::treasureSoul, 200}, {Goods::ascensionFruit, 1000},
    {Goods::challengeCharm, 5}, {Goods::primalStone, 1000}, {Goods::arcaneStone, 1000}};

constexpr int32_t inheritancePrice = 500;  // in spirit stones

// A part of a treasure has a hidden property for each so many levels. What it takes to copy the
// first one over the second, and the other way.
constexpr int32_t levelsPerHidden = 10, leastLevelToCopy = 2 * levelsPerHidden;
constexpr int32_t stonesToCopy[] = {24, 16};

}  // namespace Treasure
