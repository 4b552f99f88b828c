#pragma once

#include "rules/enhancing.h"
#include "rules/goods.h"
#include "rules/realms.h"

// Reforging (chongzhu) sets the enhancement level of equipment back to 0. In return it increases
// the enhancement cap by one and adds an attribute.
namespace Reforging {

// A player can reforge the same equipment ten times. A true immortal can do it twenty times, and a
// golden immortal thirty times.
constexpr int32_t first = 10, most = 3 * first;
// The attributes from reforging have an effect, and can be changed, only from this enhancement
// level on.
constexpr int32_t awake = 40;

constexpr int32_t LeastLevel(int32_t times) {
  return fullCap + times;
}
constexpr int32_t LeastRealm(int32_t times) {
  return times < first       ? 0
         : times < 2 * first ? GreatRealm::trueImmortal
                             : GreatRealm::goldenImmortal;
}

constexpr int32_t StonesFor(int32_t times) {
  return times < first ? 1 : 2;
}
inline int32_t Stone(const Inventory& row) {
  return TakesRareStone(row) ? Goods::divineReforgingStone : Goods::reforgingStone;
}

// Returns how many stones it takes to replace attributes from reforging by random ones. isDouble is
// an option for equipment with two of them: for twice as many stones the two are certain to be
// different.
constexpr int32_t StonesToChange(bool isDouble) {
  return isDouble ? 2 : 1;
}
inline int32_t StoneToChange(const Inventory& row) {
  return TakesRareStone(row) ? Goods::fineChangingStone : Goods::changingStone;
}

// Returns whether the player can add a second attribute to reforged equipment. For this it needs
// the enhancement level `awake` and ten reforgings.
template <class Piece>
bool MayAdd(const Piece& piece) {
  return piece.strengthLevel >= awake && piece.chongzhuTimes >= first;
}
inline bool TakesRareStoneToAdd(const Inventory& row) {
  return row.job == EquipJobType::HuoBan || IsPart(row);
}
constexpr int32_t StoneToAdd(bool isRare) {
  return isRare ? Goods::divineAddingStone : Goods::addingStone;
}

}  // namespace Reforging
