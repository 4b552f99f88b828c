#pragma once

#include <algorithm>
#include <vector>

#include "config/item.h"

// What partners wear, parts of treasures and divine weapons take a rarer stone than the rest.
inline bool TakesRareStone(const Inventory& row) {
  return row.job == EquipJobType::HuoBan || row.EquipType == EquipType::MagicWeaponPart01 ||
         row.EquipType == EquipType::MagicWeaponPart02 || row.EquipType == EquipType::Shenbing;
}

// What signing a piece takes, and each step of the inscription after it.
inline int32_t InscriptionStone(const Inventory& row) {
  return row.job == EquipJobType::HuoBan ? 402 : 401;
}

// Refining draws the cap of a piece anew, between two bounds. Whether one stone could make it
// higher than that, and whether the other would keep it from changing.
inline bool MayRaiseCap(const Inventory& row) {
  constexpr int32_t good = 30;
  return row.strengthNums.size() < 2 || row.strengthNums.front() < good;
}
inline bool MayChangeCap(const Inventory& row, int32_t cap) {
  return row.strengthNums.size() < 2 || row.strengthNums.front() != cap ||
         row.strengthNums.back() != cap;
}

// Whether anything is set into these places of a piece: its holes for gems, or those for souls.
inline bool IsAnySet(const std::vector<int32_t>& places) {
  return std::ranges::any_of(places, [](int32_t id) { return id != 0; });
}

// Whether an heir would gain by the enhancement of the other piece: by its level, or by the cap
// that reforging has raised.
template <class Giver, class Heir>
bool IsFurther(const Giver& from, const Heir& to) {
  return from.strengthLevel > to.strengthLevel ||
         (from.strengthLevel == to.strengthLevel && from.chongzhuTimes > to.chongzhuTimes &&
          from.strengthMax > to.strengthMax);
}
