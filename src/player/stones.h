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

// Whether anything is set into these places of a piece: its holes for gems, or those for souls.
inline bool IsAnySet(const std::vector<int32_t>& places) {
  return std::ranges::any_of(places, [](int32_t id) { return id != 0; });
}
