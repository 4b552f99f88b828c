#pragma once

#include <cstdint>
#include <vector>

#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/item.h"
#include "protocol/gearwork.h"

class CsvManager;

// The special effects that the smiths give to gear whose seal is broken.
namespace SpecialEffects {

// Divine weapons are open as well, but get their effects by enlightenment.
inline bool Fit(const Inventory& row, int32_t seal) {
  constexpr int32_t lastSealed = 9;
  return seal == Seal::Broken && row.specialFlag >= 1 && row.specialFlag <= lastSealed;
}

// In spirit stones: for any effect, for the one that is asked for, and for passing them on.
constexpr int32_t priceOfAny = 1'000, priceOfChosen = 10'000, priceOfPassing = 20'000;

// The stones of the piece's realm that a chosen effect takes, not yet whole.
inline float StonesFor(const TeXiaoData& effect, const Inventory& row) {
  return float(effect.costNum) / 1000 * float(row.param2);
}
// Half of that for all that the heir gets.
int32_t StonesToPass(const CsvManager& tables, const std::vector<int32_t>& effects,
                     const Inventory& heir);

// Each choice asks for so many pieces of that realm that he has forged, and so does each passing.
constexpr int32_t piecesPerChoice = 30, piecesPerPassing = 15;
// For a choice only those of common recipes count.
inline bool IsOf(const PeiFangData& recipe, int32_t greatRealm, bool forChoice) {
  constexpr int32_t lastCommon = 13;
  return recipe.skillLv == greatRealm &&
         (!forChoice || (recipe.skillLv <= lastCommon && recipe.rootType <= lastCommon));
}

}  // namespace SpecialEffects
