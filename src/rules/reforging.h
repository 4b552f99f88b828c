#pragma once

#include "rules/enhancing.h"
#include "rules/goods.h"
#include "rules/realms.h"

// The first reforging gives equipment an additional attribute. Each reforging raises the limit for
// its enhancement, and sets the enhancement back to 0.
namespace Reforging {
// Each piece can be reforged 10 times, by true immortals 20 times, by golden immortals 30 times.
constexpr int32_t timesPerStage = 10, most = 3 * timesPerStage;
// Attributes from reforging only have an effect from this enhancement level on.
constexpr int32_t activeFrom = 40;

constexpr int32_t LeastLevel(int32_t times) {
  return fullEnhancementCap + times;
}
constexpr int32_t LeastRealm(int32_t times) {
  return times < timesPerStage       ? 0
         : times < 2 * timesPerStage ? GreatRealm::trueImmortal
                                     : GreatRealm::goldenImmortal;
}

// Returns whether reforging can't raise the limit for the item's enhancement any further. The first
// ten times raise it to 40 at most, and the later ones to the highest level in the game.
template <class Piece>
bool IsFinished(const Piece& piece, int32_t highestLevel = LeastLevel(most)) {
  const bool isInFirstTen = piece.chongzhuTimes < timesPerStage;
  const int32_t highest = isInFirstTen ? LeastLevel(timesPerStage) : highestLevel;
  return piece.strengthMax >= highest || piece.strengthLevel >= highest ||
         piece.chongzhuTimes >= most;
}

constexpr int32_t StonesFor(int32_t times) {
  return times < timesPerStage ? 1 : 2;
}
inline int32_t Stone(const Inventory& row) {
  return TakesRareStone(row) ? Goods::divineReforgingStone : Goods::reforgingStone;
}

// Reforged equipment has up to two attributes: a hidden one from the first reforging, and one that
// the player has added. He chooses which of them he replaces by random ones.
enum Attributes : int32_t { Hidden = 1, Added, Both };

// Returns how many stones this costs. If he pays double, the two are certain to differ.
constexpr int32_t StonesToChange(bool isDouble) {
  return isDouble ? 2 : 1;
}
inline int32_t StoneToChange(const Inventory& row) {
  return TakesRareStone(row) ? Goods::fineChangingStone : Goods::changingStone;
}

// Returns whether reforged equipment can get a second attribute.
template <class Piece>
bool MayAdd(const Piece& piece) {
  return piece.strengthLevel >= activeFrom && piece.chongzhuTimes >= timesPerStage;
}
inline bool TakesRareStoneToAdd(const Inventory& row) {
  return row.job == EquipJobType::HuoBan || IsPart(row);
}
constexpr int32_t StoneToAdd(bool isRare) {
  return isRare ? Goods::divineAddingStone : Goods::addingStone;
}
}  // namespace Reforging
