#pragma once

#include "config/item.h"

// Whether a piece can inherit the enhancement of another one. Both must be worn at the same place,
// and both by partners or neither, because partners' gear takes other materials.
inline bool AreKin(const Inventory& giver, const Inventory& heir) {
  return giver.EquipType == heir.EquipType &&
         (giver.job == EquipJobType::HuoBan) == (heir.job == EquipJobType::HuoBan);
}

// Whether an heir would gain by the enhancement of the other piece: by its level, or by the cap
// that reforging has raised.
template <class Giver, class Heir>
bool IsFurther(const Giver& from, const Heir& to) {
  return from.strengthLevel > to.strengthLevel ||
         (from.strengthLevel == to.strengthLevel && from.chongzhuTimes > to.chongzhuTimes &&
          from.strengthMax > to.strengthMax);
}

// In coins. Parts of treasures inherit for free.
inline int64_t InheritancePrice(const Inventory& heir) {
  return int64_t{heir.lv} / 5 * 50'000 + 50'000;
}
