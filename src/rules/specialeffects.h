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

// Prices in spirit stones: for a random effect, for an effect that the player chooses, and for
// passing effects on to other equipment.
constexpr int32_t priceOfAny = 1'000, priceOfChosen = 10'000, priceOfPassing = 20'000;

// Returns how many effect stones (the item `row.param1`) the player also pays for a special effect
// that he has chosen himself. A random effect costs `row.param2` of them. The result is rounded
// down.
inline int32_t StonesFor(const TeXiaoData& effect, const Inventory& row) {
  return int32_t(float(effect.costNum) / 1000 * float(row.param2));
}
int32_t StonesToPass(const CsvManager& tables, const std::vector<int32_t>& effects,
                     const Inventory& heir);

// For every 30 pieces of equipment that the player forges, he can choose a special effect once. For
// every 15 pieces, he can pass effects on to other equipment once.
constexpr int32_t piecesPerChoice = 30, piecesPerPassing = 15;
// Equipment is made for players of a certain realm, which is a rank in cultivation. Returns whether
// this recipe belongs to the realm `greatRealm`. If forChoice is true, returns false for elixirs,
// whose rootType is above lastCommon.
inline bool IsOf(const PeiFangData& recipe, int32_t greatRealm, bool forChoice) {
  constexpr int32_t lastCommon = 13;
  return recipe.skillLv == greatRealm &&
         (!forChoice || (recipe.skillLv <= lastCommon && recipe.rootType <= lastCommon));
}

}  // namespace SpecialEffects
