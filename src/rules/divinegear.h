#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "rules/enhancing.h"
#include "rules/goods.h"

// Divine weapons and robes (shenbing, baojia) are upgraded by rebirths. Each rebirth turns the
// piece into another item, whose id contains the series and the number of rebirths.
int RebirthsOf(const Inventory& row);
// Returns how many rebirths a partner must have had to wear this piece. Only weapons with exactly
// three rebirths require some, so it is 0 for all others.
int RebirthsToHold(const Inventory& row);
int UnbornKind(const Inventory& row);  // the item id before its first rebirth
int NextKind(const Inventory& row);    // the item id after its next rebirth
// Returns how many pieces without a rebirth the player gets back when he takes this piece apart.
// These are the pieces that its rebirths have used up.
int UnbornIn(const Inventory& row);

constexpr int lastGearRebirth = 4;
// A rebirth uses up four more pieces of the same name that had no rebirth yet. Each of them must
// have at least this enhancement cap.
constexpr int unbornPerRebirth = 4, leastCapForRebirth = fullCap;
// Returns the realm of cultivation that the player needs to give a piece its next rebirth.
// `rebirths` is the number that the piece has had.
int RealmForRebirth(int rebirths);
// Returns the materials for the next rebirth as item ids and counts. The list is empty if pieces of
// this level have no rebirths.
std::vector<std::pair<int, int>> RebirthCost(const Inventory& row);

// Returns whether a piece can get enlightenment (dianhua), which replaces its skills by random
// ones. They are drawn from a pool in proPoolData.
inline bool TakesEnlightenment(const Inventory& row) {
  return row.specialFlag == 101;
}
constexpr int32_t enlightenmentSkills = 10002;
constexpr std::array<std::pair<int32_t, int32_t>, 2> enlightenmentCost{
    {{Goods::primalStone, 3}, {Goods::arcaneStone, 3}}};
