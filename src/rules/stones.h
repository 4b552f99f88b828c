#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "config/item.h"
#include "protocol/gearwork.h"

// Parts of magic treasures can be enhanced and reforged like equipment.
inline bool IsPart(const Inventory& row) {
  return row.InventoryType == InventoryType::MagicWeaponPart;
}

inline bool TakesRareStone(const Inventory& row) {
  return row.job == EquipJobType::HuoBan || IsPart(row) || row.EquipType == EquipType::Shenbing;
}

// Returns whether any hole for gems or souls is filled. Empty holes are 0.
inline bool IsAnySet(const std::vector<int32_t>& places) {
  return std::ranges::any_of(places, [](int32_t id) { return id != 0; });
}

// Returns whether this equipment is neither locked nor sealed, and hasn't been improved in any way.
template <class Piece>
bool IsPlain(const Piece& piece) {
  return !piece.isSuoding && piece.specialSkillLv < 1 && piece.xueJiFlag < 1 &&
         piece.strengthLevel < 1 && piece.chongzhuTimes < 1 && piece.fengYinFlag == Seal::None &&
         !IsAnySet(piece.holeIDs);
}
