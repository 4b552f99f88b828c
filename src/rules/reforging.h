#pragma once

#include "rules/enhancing.h"
#include "rules/goods.h"
#include "rules/realms.h"

// Reforging sets the enhancement level back to 0, but increases its cap and adds an attribute.
namespace Reforging {

// How often equipment can be reforged by mortals, and by golden immortals.
constexpr int32_t first = 10, most = 3 * first;
// Attributes from reforging have an effect only from this enhancement level on.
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

// Returns how many stones a new random attribute costs. With isDouble both attributes differ.
constexpr int32_t StonesToChange(bool isDouble) {
  return isDouble ? 2 : 1;
}
inline int32_t StoneToChange(const Inventory& row) {
  return TakesRareStone(row) ? Goods::fineChangingStone : Goods::changingStone;
}

// Returns whether reforged equipment can get a second attribute.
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
