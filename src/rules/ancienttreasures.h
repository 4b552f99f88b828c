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

// The item that serves as a fragment of every treasure of a grade. From firstStarToConvert on, a
// treasure's own fragments can be converted into it.
constexpr int32_t CommonFragment(int32_t grade) {
  return 10509 + grade;
}
constexpr int32_t firstStarToConvert = 5;

// The rows of gubaoExtraProData, which say what a star or a step of evolution costs and brings.
constexpr int32_t StarRow(int32_t grade, int32_t star) {
  return 400 + 10 * grade + star;
}
constexpr int32_t EvolutionRow(int32_t evolution) {
  return 300 + evolution;
}

// Returns the extra ability of a treasure with so many stars, or 0.
int32_t AbilityAt(const GuBaoData& row, int32_t stars);
// The conditionType of an ability that grows when the treasure devours items.
constexpr int32_t byDevouring = 101;

// How many stars every treasure of a suit needs for the first, second and third effect of the suit.
constexpr int32_t starsOfSuit[] = {0, 3, 7};

// The factors for a treasure's attributes and for its immortal essence.
struct Growth {
  float properties = 0, essence = 0;
};
Growth GrowthOf(const CsvManager& tables, const GuBaoData& row,
                const GameServerMessage::GubaoInfo& treasure);

// The two pools that ancient treasures are drawn from: the mortals' and the immortals'.
constexpr int32_t firstPool = 3001, pools = 2;
constexpr bool IsPool(int32_t row) {
  return row >= firstPool && row < firstPool + pools;
}

}  // namespace Ancient
