#pragma once

#include "config/item.h"
#include "config/magicweapon.h"

// Gear can be worn so many levels early.
constexpr int32_t levelsEarly = 10;

// The least level of whoever wears it. Treasures and their parts ask for one of their own.
inline int32_t LevelToWear(const Inventory& row) {
  return row.magicWeapon       ? row.magicWeapon->requiredLv
         : row.magicWeaponPart ? row.magicWeaponPart->requiredLv
                               : row.lv - levelsEarly;
}
