#pragma once

#include <algorithm>
#include <cstdint>

#include "config/gubao.h"
#include "rules/realms.h"

class CsvManager;

namespace GameServerMessage {
struct GubaoInfo;
}

// Ancient treasures (gubao) strengthen the player's heroes. They are upgraded in three ways: by
// levels, by stars and by evolution.
namespace Ancient {

constexpr int32_t lastLevel = 130, lastStar = 6, lastEvolution = 9;
constexpr int32_t LastLevelIn(int32_t realm) {
  return std::min(10 * GreatRealmOf(realm), lastLevel);
}

// More stars cost fragments of the same treasure. Returns the id of the item that the player can
// use in place of missing fragments, for treasures of this grade. Once a treasure has
// firstStarToConvert stars, he can exchange its remaining fragments for that item.
constexpr int32_t CommonFragment(int32_t grade) {
  return 10509 + grade;
}
constexpr int32_t firstStarToConvert = 5;

// Return the id of a row in gubaoExtraProData. The row says what this star or this step of
// evolution costs, and how much stronger it makes the treasure.
constexpr int32_t StarRow(int32_t grade, int32_t star) {
  return 400 + 10 * grade + star;
}
constexpr int32_t EvolutionRow(int32_t evolution) {
  return 300 + evolution;
}

// Returns the id of the extra ability that a treasure has with this number of stars, or 0 if it has
// none.
int32_t AbilityAt(const GuBaoData& row, int32_t stars);
// An extra ability with this conditionType grows when the player feeds items to its treasure.
constexpr int32_t byDevouring = 101;

// A suit is a set of treasures with up to three effects. Each effect is active while all treasures
// of the suit have at least this many stars. So far no suit has a third effect, and no treasure can
// have seven stars.
constexpr int32_t starsOfSuit[] = {0, 3, 7};

// A treasure gives attributes and immortal essence (xianyuan), which a hero's strongest skills use
// up. These are the factors by which both are multiplied. They increase with the treasure's level,
// stars and evolution.
struct Growth {
  float properties = 0, essence = 0;
};
Growth GrowthOf(const CsvManager& tables, const GuBaoData& row,
                const GameServerMessage::GubaoInfo& treasure);

// Ancient treasures are drawn from two pools. Pool 3001 is for mortals, and pool 3002 for
// immortals.
constexpr int32_t firstPool = 3001, pools = 2;
constexpr bool IsPool(int32_t row) {
  return row >= firstPool && row < firstPool + pools;
}

}  // namespace Ancient
