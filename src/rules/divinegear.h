#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

#include "rules/enhancing.h"
#include "rules/goods.h"

// Returns how often a divine weapon or robe was reborn. This number is a part of the item's id.
int RebirthsOf(const Inventory& row);
// Only a partner who was reborn three times can wear a divine weapon that was reborn three times.
// Returns 3 for such a weapon, and 0 for all other items.
int RebirthsToHold(const Inventory& row);
int KindBeforeRebirths(const Inventory& row);  // the item id before its first rebirth
int NextKind(const Inventory& row);            // the item id after its next rebirth
// Each rebirth of a divine weapon or robe uses up four others that were never reborn. Returns how
// many of these the player gets back when he takes the item apart.
int ReturnedWeapons(const Inventory& row);

constexpr int lastGearRebirth = 4;
// For the rebirth of a divine weapon, the player gives up four others with the same name. All five
// need an enhancement limit of at least leastCapForRebirth, but needn't be enhanced.
constexpr int unbornPerRebirth = 4, leastCapForRebirth = fullEnhancementCap;
// Returns the realm that the player needs for the next rebirth of an item with this many rebirths.
int RealmForRebirth(int rebirths);
std::vector<std::pair<int, int>> RebirthCost(const Inventory& row);

// Returns whether this item can get enlightenment, which replaces its skills by random ones.
inline bool TakesEnlightenment(const Inventory& row) {
  return row.specialFlag == 101;
}
constexpr int32_t enlightenmentSkills = 10002;
constexpr std::array<std::pair<int32_t, int32_t>, 2> enlightenmentCost{
    {{Goods::primalStone, 3}, {Goods::arcaneStone, 3}}};
