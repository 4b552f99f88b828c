#pragma once

#include "config/item.h"
#include "config/magicweapon.h"

// A hero can wear equipment of a higher level than his own. This is the maximum difference.
constexpr int32_t levelsEarly = 10;

// Returns the level that a hero needs to wear an item. It is usually lower than the item's level.
inline int32_t LevelToWear(const Inventory& row) {
  return row.magicWeapon       ? row.magicWeapon->requiredLv
         : row.magicWeaponPart ? row.magicWeaponPart->requiredLv
                               : row.lv - levelsEarly;
}
