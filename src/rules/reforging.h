#pragma once

#include "rules/enhancing.h"
#include "rules/goods.h"
#include "rules/realms.h"

// Reforging (chongzhu) sets a piece's enhancement back to 0, raises its cap by one, and gives it an
// attribute.
namespace Reforging {

// A piece can be reforged ten times, by true immortals twenty times, and by golden immortals thirty
// times.
constexpr int32_t first = 10, most = 3 * first;
// The level of enhancement from which on these attributes count and can be changed.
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

// The stones for replacing an attribute by another one. For twice as many, a piece with two
// attributes never gets the same one twice.
constexpr int32_t StonesToChange(bool isDouble) {
  return isDouble ? 2 : 1;
}
inline int32_t StoneToChange(const Inventory& row) {
  return TakesRareStone(row) ? Goods::fineChangingStone : Goods::changingStone;
}

// Whether a piece can get a second attribute.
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
