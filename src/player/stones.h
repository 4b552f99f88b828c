#pragma once

#include "config/item.h"

// What partners wear, parts of treasures and divine weapons take a rarer stone than the rest.
inline bool TakesRareStone(const Inventory& row) {
  return row.job == EquipJobType::HuoBan || row.EquipType == EquipType::MagicWeaponPart01 ||
         row.EquipType == EquipType::MagicWeaponPart02 || row.EquipType == EquipType::Shenbing;
}
