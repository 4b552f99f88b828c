#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "config/item.h"
#include "protocol/gearwork.h"

// What work on gear has in common.

// Treasures have parts, which are worked on like gear.
inline bool IsPart(const Inventory& row) {
  return row.InventoryType == InventoryType::MagicWeaponPart;
}

// What partners wear, parts of treasures and divine weapons take a rarer stone than the rest.
inline bool TakesRareStone(const Inventory& row) {
  return row.job == EquipJobType::HuoBan || IsPart(row) || row.EquipType == EquipType::Shenbing;
}

// Whether anything is set into these places of a piece: its holes for gems, or those for souls.
inline bool IsAnySet(const std::vector<int32_t>& places) {
  return std::ranges::any_of(places, [](int32_t id) { return id != 0; });
}

// Nothing was worked on it, and nothing is or was sealed in it.
template <class Piece>
bool IsPlain(const Piece& piece) {
  return !piece.isSuoding && piece.specialSkillLv < 1 && piece.xueJiFlag < 1 &&
         piece.strengthLevel < 1 && piece.chongzhuTimes < 1 && piece.fengYinFlag == Seal::None &&
         !IsAnySet(piece.holeIDs);
}
