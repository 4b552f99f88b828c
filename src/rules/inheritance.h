#pragma once

#include "config/item.h"

// Returns whether a piece of equipment can pass its enhancement on to the other.
inline bool AreKin(const Inventory& giver, const Inventory& heir) {
  return giver.EquipType == heir.EquipType &&
         (giver.job == EquipJobType::HuoBan) == (heir.job == EquipJobType::HuoBan);
}

// Returns whether `to` would gain by taking over the enhancement of `from`.
template <class Giver, class Heir>
bool IsFurther(const Giver& from, const Heir& to) {
  return from.strengthLevel > to.strengthLevel ||
         (from.strengthLevel == to.strengthLevel && from.chongzhuTimes > to.chongzhuTimes &&
          from.strengthMax > to.strengthMax);
}

// Returns the price in coins. Parts of magic treasures inherit for free.
inline int64_t InheritancePrice(const Inventory& heir) {
  return int64_t{heir.lv} / 5 * 50'000 + 50'000;
}
