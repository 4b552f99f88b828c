#pragma once

#include <algorithm>
#include <cstdint>

#include "config/gubao.h"
#include "rules/realms.h"

class CsvManager;

namespace GameServerMessage {
struct GubaoInfo;
}

// Ancient treasures (gubao) strengthen the player's heroes, and grow in three ways.
namespace Ancient {

constexpr int32_t lastLevel = 130, lastStar = 6, lastEvolution = 9;
constexpr int32_t LastLevelIn(int32_t realm) {
  return std::min(10 * GreatRealmOf(realm), lastLevel);
}

// Returns the item that can be used in place of a treasure's missing fragments.
constexpr int32_t CommonFragment(int32_t grade) {
  return 10509 + grade;
}
// From this star on, leftover fragments can be exchanged for the item of CommonFragment.
constexpr int32_t firstStarToConvert = 5;

// Return the row of gubaoExtraProData with the price of this star or evolution.
constexpr int32_t StarRow(int32_t grade, int32_t star) {
  return 400 + 10 * grade + star;
}
constexpr int32_t EvolutionRow(int32_t evolution) {
  return 300 + evolution;
}

// Returns the extra ability of a treasure with this number of stars, or 0.
int32_t AbilityAt(const GuBaoData& row, int32_t stars);
// An extra ability with this conditionType grows when the player feeds items to its treasure.
constexpr int32_t byDevouring = 101;

// How many stars all treasures of a suit need for its first, second and third effect.
constexpr int32_t starsOfSuit[] = {0, 3, 7};

// Factors for a treasure's attributes and its immortal essence, which strong skills use up.
struct Growth {
  float properties = 0, essence = 0;
};
Growth GrowthOf(const CsvManager& tables, const GuBaoData& row,
                const GameServerMessage::GubaoInfo& treasure);

// Pool 3001 has ancient treasures for mortals, pool 3002 those for immortals.
constexpr int32_t firstPool = 3001, pools = 2;
constexpr bool IsPool(int32_t row) {
  return row >= firstPool && row < firstPool + pools;
}

}  // namespace Ancient
