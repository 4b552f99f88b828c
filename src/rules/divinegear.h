#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "rules/enhancing.h"
#include "rules/goods.h"

// The id of a divine weapon or robe contains how many rebirths it has had.
int RebirthsOf(const Inventory& row);
// Returns how many rebirths a partner needs to wear this piece, usually 0.
int RebirthsToHold(const Inventory& row);
int UnbornKind(const Inventory& row);  // the item id before its first rebirth
int NextKind(const Inventory& row);    // the item id after its next rebirth
// Returns how many used-up pieces the player gets back when he takes this one apart.
int UnbornIn(const Inventory& row);

constexpr int lastGearRebirth = 4;
// A rebirth uses up four pieces of the same name that had no rebirth yet.
constexpr int unbornPerRebirth = 4, leastCapForRebirth = fullCap;
// Returns the player's realm that a piece needs for its next rebirth.
int RealmForRebirth(int rebirths);
// Returns the items and counts for the next rebirth, or none if there is no rebirth.
std::vector<std::pair<int, int>> RebirthCost(const Inventory& row);

// Returns whether a piece can get enlightenment, which replaces its skills by random ones.
inline bool TakesEnlightenment(const Inventory& row) {
  return row.specialFlag == 101;
}
constexpr int32_t enlightenmentSkills = 10002;
constexpr std::array<std::pair<int32_t, int32_t>, 2> enlightenmentCost{
    {{Goods::primalStone, 3}, {Goods::arcaneStone, 3}}};
