#pragma once

#include <algorithm>
#include <cstdint>

#include "config/gubao.h"
#include "rules/realms.h"

class CsvManager;

namespace GameServerMessage {
struct GubaoInfo;
}

// Ancient treasures (gubao) strengthen the player's heroes. They have levels, stars and evolutions.
namespace Ancient {

constexpr int32_t lastLevel = 130, lastStar = 6, lastEvolution = 9;
constexpr int32_t LastLevelIn(int32_t realm) {
  return std::min(10 * GreatRealmOf(realm), lastLevel);
}

// The player needs fragments of a treasure to improve it. If he has too few, he can use common
// fragments in their place. Returns the id of the common fragment for treasures of this grade.
constexpr int32_t CommonFragment(int32_t grade) {
  return 10509 + grade;
}
// Once a treasure has this many stars, the player can exchange its remaining fragments for common
// fragments, which fit all treasures of the same grade.
constexpr int32_t firstStarToConvert = 5;

// These functions return the id of the row in gubaoExtraProData that says how much stronger a
// treasure gets with this star or evolution, and what it costs. `grade` is the treasure's quality.
constexpr int32_t StarRow(int32_t grade, int32_t star) {
  return 400 + 10 * grade + star;
}
constexpr int32_t EvolutionRow(int32_t evolution) {
  return 300 + evolution;
}

// Returns the id of the extra ability of a treasure with this number of stars, or 0 for none.
int32_t AbilityAt(const GuBaoData& row, int32_t stars);

// How many stars each treasure of a set needs for the first, second and third effect of the set.
constexpr int32_t starsOfSuit[] = {0, 3, 7};

// Factors for a treasure's attributes and essence. They grow with its level, stars and evolution.
struct Growth {
  float properties = 0, essence = 0;
};
Growth GrowthOf(const CsvManager& tables, const GuBaoData& row,
                const GameServerMessage::GubaoInfo& treasure);

// The player draws ancient treasures in a lottery. In suanguaData, row 3001 is the lottery of the
// mortal world, and row 3002 that of the immortal world.
constexpr int32_t firstPool = 3001, pools = 2;
constexpr bool IsPool(int32_t row) {
  return row >= firstPool && row < firstPool + pools;
}

}  // namespace Ancient
