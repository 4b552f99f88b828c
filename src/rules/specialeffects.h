#pragma once

#include <cstdint>
#include <vector>

#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/item.h"
#include "protocol/gearwork.h"

class CsvManager;

// Some kinds of equipment are sealed when the player finds them. After he has broken the seal,
// smiths can add special effects (texiao) to the equipment.
namespace SpecialEffects {
inline bool IsFoundSealed(const Inventory& row) {
  constexpr int32_t lastSealed = 9;
  return row.specialFlag >= 1 && row.specialFlag <= lastSealed;
}
inline bool Fit(const Inventory& row, int32_t seal) {
  return seal == Seal::Broken && IsFoundSealed(row);
}

// In spirit stones: for a random effect, a chosen one, and passing effects on to other equipment.
constexpr int32_t priceOfAny = 1'000, priceOfChosen = 10'000, priceOfPassing = 20'000;

// Returns how many effect stones (the item `row.param1`) the player also pays for a special effect
// that he has chosen himself. A random effect costs `row.param2` of them.
inline int32_t StonesFor(const TeXiaoData& effect, const Inventory& row) {
  return int32_t(float(effect.costNum) / 1000 * float(row.param2));
}
int32_t StonesToPass(const CsvManager& tables, const std::vector<int32_t>& effects,
                     const Inventory& heir);

// How many pieces the player must forge to choose an effect once, or to pass effects on once.
constexpr int32_t piecesPerChoice = 30, piecesPerPassing = 15;
// Returns whether this recipe makes equipment for players of the realm `greatRealm` (a rank in
// cultivation). If forChoice is true, elixirs don't count: their rootType is above lastCommon.
inline bool IsOf(const PeiFangData& recipe, int32_t greatRealm, bool forChoice) {
  constexpr int32_t lastCommon = 13;
  return recipe.skillLv == greatRealm &&
         (!forChoice || (recipe.skillLv <= lastCommon && recipe.rootType <= lastCommon));
}
}  // namespace SpecialEffects
