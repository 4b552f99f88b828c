#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "config/item.h"
#include "protocol/gearwork.h"

// What the different kinds of work on gear have in common.

// Whether the item is a part of a magic treasure. These parts are worked on like gear.
inline bool IsPart(const Inventory& row) {
  return row.InventoryType == InventoryType::MagicWeaponPart;
}

// Whether work on a piece takes the rarer kind of stone: partners' gear, parts of treasures and
// divine weapons do.
inline bool TakesRareStone(const Inventory& row) {
  return row.job == EquipJobType::HuoBan || IsPart(row) || row.EquipType == EquipType::Shenbing;
}

// Whether a gem or a soul is set into any hole of a piece.
inline bool IsAnySet(const std::vector<int32_t>& places) {
  return std::ranges::any_of(places, [](int32_t id) { return id != 0; });
}

// Whether a piece is as it was found: no work was done on it, it never had a seal, and it isn't
// locked.
template <class Piece>
bool IsPlain(const Piece& piece) {
  return !piece.isSuoding && piece.specialSkillLv < 1 && piece.xueJiFlag < 1 &&
         piece.strengthLevel < 1 && piece.chongzhuTimes < 1 && piece.fengYinFlag == Seal::None &&
         !IsAnySet(piece.holeIDs);
}
