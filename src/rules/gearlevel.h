#pragma once

#include "config/item.h"
#include "config/magicweapon.h"

// Heroes can wear equipment that is up to this many levels above their own.
constexpr int32_t levelsEarly = 10;

// Returns the level that a hero needs to wear an item, usually below the item's level.
inline int32_t LevelToWear(const Inventory& row) {
  return row.magicWeapon       ? row.magicWeapon->requiredLv
         : row.magicWeaponPart ? row.magicWeaponPart->requiredLv
                               : row.lv - levelsEarly;
}
