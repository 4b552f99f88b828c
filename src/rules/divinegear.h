#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "rules/enhancing.h"
#include "rules/goods.h"

// Divine weapons and robes rise by rebirths. Their item ids tell the series and the number of
// rebirths.
int RebirthsOf(const Inventory& row);
// How many rebirths a partner needs to hold the piece. Only weapons of the third rebirth need any.
int RebirthsToHold(const Inventory& row);
int UnbornKind(const Inventory& row);  // the id of its series without a rebirth
int NextKind(const Inventory& row);    // its id after the next rebirth
// How many pieces without a rebirth the player gets for taking this one apart: as many as its
// rebirths have cost.
int UnbornIn(const Inventory& row);

constexpr int lastGearRebirth = 4;
// A rebirth takes so many more pieces of the same kind. All of them must have the highest cap of
// enhancement that a new piece can have.
constexpr int unbornPerRebirth = 4, leastCapForRebirth = fullCap;
// The least realm of the player for the next rebirth of a piece that has had so many.
int RealmForRebirth(int rebirths);
// What the next rebirth takes besides those pieces: items and their counts. Empty for pieces of a
// level that has no rebirths.
std::vector<std::pair<int, int>> RebirthCost(const Inventory& row);

// Enlightenment (dianhua) replaces the skills of a piece by others from a pool of proPoolData.
inline bool TakesEnlightenment(const Inventory& row) {
  return row.specialFlag == 101;
}
constexpr int32_t enlightenmentSkills = 10002;
constexpr std::array<std::pair<int32_t, int32_t>, 2> enlightenmentCost{
    {{Goods::primalStone, 3}, {Goods::arcaneStone, 3}}};
