#pragma once

#include "rules/enhancing.h"
#include "rules/goods.h"
#include "rules/realms.h"

// A piece begins its enhancement anew, with a cap that is one higher. It gets an attribute for it.
namespace Reforging {

// After the first ten times only true immortals go on, after twenty only golden ones.
constexpr int32_t first = 10, most = 3 * first;
// The level from which on the attributes count, and can be changed.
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

// Another attribute in place of the one that is there. For the double amount none comes twice.
constexpr int32_t StonesToChange(bool isDouble) {
  return isDouble ? 2 : 1;
}
inline int32_t StoneToChange(const Inventory& row) {
  return TakesRareStone(row) ? Goods::fineChangingStone : Goods::changingStone;
}

// One more attribute for a piece that was reforged ten times.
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
