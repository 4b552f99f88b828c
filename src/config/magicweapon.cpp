/*
 * Describes the tables of treasures, their parts and their upgrades, and turns a treasure or a
 * part into an Inventory, so that it can be handled like other items. Both AsItem functions get
 * the common fields from ItemOf, then add the slot and a pointer to the original row.
 */
#include "config/magicweapon.h"

#include "config/columns.h"
#include "rules/quality.h"

using namespace config;

namespace {

// The file counts qualities from one lower than the field does: 4 in the cell is stored as 5.
int32_t OneMore(std::string_view cell) {
  return Int(cell) + 1;
}

// Code 2 is Charater, and 3 and 4 are the two enumerators after it. Other codes give the
// enumerator with the value 0.
MagicWeaponAbilityActiveCondition ToCondition(std::string_view cell) {
  return FromCode<MagicWeaponAbilityActiveCondition>(
      cell, {{2, 4, MagicWeaponAbilityActiveCondition::Charater}});
}

// Treasures are also items. Returns the item for a treasure. The bags show all of them in orange.
template <class Treasure>
Inventory ItemOf(const Treasure& treasure, InventoryType type) {
  Inventory item;
  item.id = treasure.id;
  item.name = treasure.name;
  item.icon = treasure.icon;
  item.des = treasure.des;
  item.suitID = treasure.suitID;
  item.quality = Quality::Orange;
  item.InventoryType = type;
  return item;
}

}  // namespace

// The item points to the treasure instead of copying it, so the treasure must outlive the item and
// all copies of it.
Inventory AsItem(const MagicWeapon& treasure) {
  Inventory item = ItemOf(treasure, InventoryType::MagicWeapon);
  item.EquipType = EquipType::MagicWeapon;
  item.magicWeapon = &treasure;
  return item;
}

Inventory AsItem(const MagicWeaponPart& part) {
  Inventory item = ItemOf(part, InventoryType::MagicWeaponPart);
  // For other positions, EquipType keeps its default.
  if (part.pos == 1) item.EquipType = EquipType::MagicWeaponPart01;
  if (part.pos == 2) item.EquipType = EquipType::MagicWeaponPart02;
  item.magicWeaponPart = &part;
  return item;
}

ROWS(MagicWeapon, id, COLS(id, icon, name, des, requiredLv, requiredJingejieLv),
     COL_AS(OneMore, quality),
     COLS(magicPartid1, magicPartid2, startProTimesMin, startProTimesMax, singleProRandLimitMin,
          singleProRandLimitMax, contentRate, initGroupTimesRandmLimitMin,
          initGroupTimesRandmLimitMax, abilityid1),
     COL_AS(ToCondition, activeType1), COLS(activeNum1, abilityid2),
     COL_AS(ToCondition, activeType2), COLS(activeNum2, abilityid3),
     COL_AS(ToCondition, activeType3),
     COLS(activeNum3, feishengSkillID, feishengAbilityIDs, xianyuanli, skillPosTypeId, suitID));

ROWS(MagicWeaponPart, id,
     COLS(id, name, pos, icon, des, battleType, proRandmmPoolID1, proRandmmPoolID2,
          abilit1ActiveValue, abilit2ActiveValue, magicWeaponID, suitID, requiredLv, proValue));
ROWS(MagicWeaponUpgradeData, level, COLS(level, upExp, extraSkillPos));
