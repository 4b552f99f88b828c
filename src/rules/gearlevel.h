#pragma once

#include "config/item.h"
#include "config/magicweapon.h"

// How many levels early a hero can wear a piece of gear.
constexpr int32_t levelsEarly = 10;

// The least level of the wearer. Treasures and their parts have a required level of their own.
inline int32_t LevelToWear(const Inventory& row) {
  return row.magicWeapon       ? row.magicWeapon->requiredLv
         : row.magicWeaponPart ? row.magicWeaponPart->requiredLv
                               : row.lv - levelsEarly;
}
