#include "player/outgrown.h"

#include "config/item.h"
#include "player/InventoryItem.h"
#include "protocol/gearwork.h"

// Returns whether the player no longer needs `it`, because `worn` is a stronger piece of its type.
bool IsOutgrown(const InventoryItem& it, const InventoryItem& worn) {
  const Inventory &kind = *it.invetory, &better = *worn.invetory;
  const bool isPlain = !it.isSuoding && it.specialSkillLv < 1 && it.chongzhuTimes < 1 &&
                       it.xueJiFlag < 1 && it.fengYinFlag != Seal::Closed &&
                       it.fengYinSkillIDs.empty();
  // Guesses whether the player wore `it` before `worn`. He probably did if its level is lower, or
  // if the levels are equal and he has enhanced it.
  const bool isOlder = kind.lv < better.lv || (kind.lv == better.lv && it.strengthLevel > 0);
  // Pieces that only partners or only the hero can wear are always kept.
  const bool isForAll = kind.job == EquipJobType::None;
  return isPlain && isForAll && isOlder && kind.InventoryType == InventoryType::Equip &&
         kind.EquipType == better.EquipType && it.ComputePower() < worn.ComputePower();
}
