#pragma once

#include <cstdint>
#include <vector>

#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/item.h"
#include "protocol/gearwork.h"

class CsvManager;

// Smiths on the map can add special effects (texiao) to equipment whose seal is broken.
namespace SpecialEffects {

// Returns whether equipment can get a special effect. Divine weapons get theirs by enlightenment.
inline bool Fit(const Inventory& row, int32_t seal) {
  constexpr int32_t lastSealed = 9;
  return seal == Seal::Broken && row.specialFlag >= 1 && row.specialFlag <= lastSealed;
}

// In spirit stones: adding a random or a chosen effect, and passing effects on to other equipment.
constexpr int32_t priceOfAny = 1'000, priceOfChosen = 10'000, priceOfPassing = 20'000;

// Returns how many stones a chosen effect costs, not yet rounded down.
inline float StonesFor(const TeXiaoData& effect, const Inventory& row) {
  return float(effect.costNum) / 1000 * float(row.param2);
}
// Returns how many stones it costs to pass effects on to the equipment `heir`.
int32_t StonesToPass(const CsvManager& tables, const std::vector<int32_t>& effects,
                     const Inventory& heir);

// How much equipment the player must forge before he can choose effects or pass them on.
constexpr int32_t piecesPerChoice = 30, piecesPerPassing = 15;
// Returns whether a recipe belongs to this great realm. With forChoice only common recipes do.
inline bool IsOf(const PeiFangData& recipe, int32_t greatRealm, bool forChoice) {
  constexpr int32_t lastCommon = 13;
  return recipe.skillLv == greatRealm &&
         (!forChoice || (recipe.skillLv <= lastCommon && recipe.rootType <= lastCommon));
}

}  // namespace SpecialEffects
