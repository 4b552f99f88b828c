#pragma once

#include "config/item.h"

// Only items of the same kind can inherit from each other. HuoBan means equipment for partners.
inline bool AreKin(const Inventory& giver, const Inventory& heir) {
  return giver.EquipType == heir.EquipType &&
         (giver.job == EquipJobType::HuoBan) == (heir.job == EquipJobType::HuoBan);
}

template <class Giver, class Heir>
bool IsFurther(const Giver& from, const Heir& to) {
  return from.strengthLevel > to.strengthLevel ||
         (from.strengthLevel == to.strengthLevel && from.chongzhuTimes > to.chongzhuTimes &&
          from.strengthMax > to.strengthMax);
}

// Returns how many coins it costs to pass an enhancement, an inscription or both on to `heir`.
// Parts of magic treasures inherit for free, so don't call the function for them.
inline int64_t InheritancePrice(const Inventory& heir) {
  return int64_t{heir.lv} / 5 * 50'000 + 50'000;
}
