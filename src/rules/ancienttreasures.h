#pragma once

#include <algorithm>
#include <cstdint>

#include "config/gubao.h"
#include "rules/realms.h"

class CsvManager;

namespace GameServerMessage {
struct GubaoInfo;
}

// Ancient treasures, which grow by levels, stars and evolution.
namespace Ancient {

constexpr int32_t lastLevel = 130, lastStar = 6, lastEvolution = 9;
constexpr int32_t LastLevelIn(int32_t realm) {
  return std::min(10 * GreatRealmOf(realm), lastLevel);
}

// Fragments that fit every treasure of that grade. Its own ones can be changed into them.
constexpr int32_t CommonFragment(int32_t grade) {
  return 10509 + grade;
}
constexpr int32_t firstStarToConvert = 5;

// The rows that tell what a star or an evolution costs and brings.
constexpr int32_t StarRow(int32_t grade, int32_t star) {
  return 400 + 10 * grade + star;
}
constexpr int32_t EvolutionRow(int32_t evolution) {
  return 300 + evolution;
}

// The extra ability that counts at so many stars; 0 for none.
int32_t AbilityAt(const GuBaoData& row, int32_t stars);
constexpr int32_t byDevouring = 101;  // the condition of those that are fed

// How many stars all treasures of a suit need for each of its effects.
constexpr int32_t starsOfSuit[] = {0, 3, 7};

// What its attributes and its essence are multiplied by.
struct Growth {
  float properties = 0, essence = 0;
};
Growth GrowthOf(const CsvManager& tables, const GuBaoData& row,
                const GameServerMessage::GubaoInfo& treasure);

// The pools that they are drawn from: that of the mortals, and the one above.
constexpr int32_t firstPool = 3001, pools = 2;
constexpr bool IsPool(int32_t row) {
  return row >= firstPool && row < firstPool + pools;
}

}  // namespace Ancient
