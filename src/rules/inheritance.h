#pragma once

#include "config/item.h"

// Returns whether one piece of equipment can inherit the enhancement of the other. Both must belong
// to the same slot. The hero's equipment and that of partners can't inherit from each other,
// because they are enhanced with different materials.
inline bool AreKin(const Inventory& giver, const Inventory& heir) {
  return giver.EquipType == heir.EquipType &&
         (giver.job == EquipJobType::HuoBan) == (heir.job == EquipJobType::HuoBan);
}

// Returns whether `to` would gain by the enhancement of `from`. That is so if `from` has a higher
// enhancement level. At equal levels `from` must have been reforged more often and have a higher
// enhancement cap.
template <class Giver, class Heir>
bool IsFurther(const Giver& from, const Heir& to) {
  return from.strengthLevel > to.strengthLevel ||
         (from.strengthLevel == to.strengthLevel && from.chongzhuTimes > to.chongzhuTimes &&
          from.strengthMax > to.strengthMax);
}

// Returns the price of an inheritance in coins. It doesn't apply to parts of magic treasures, which
// inherit for free.
inline int64_t InheritancePrice(const Inventory& heir) {
  return int64_t{heir.lv} / 5 * 50'000 + 50'000;
}
