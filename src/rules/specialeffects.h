#pragma once

#include <cstdint>
#include <vector>

#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/item.h"
#include "protocol/gearwork.h"

class CsvManager;

// The special effects that smiths give to gear with a broken seal.
namespace SpecialEffects {

// Whether a piece can get a special effect. Divine weapons have a broken seal as well, but get
// their effects by enlightenment.
inline bool Fit(const Inventory& row, int32_t seal) {
  constexpr int32_t lastSealed = 9;
  return seal == Seal::Broken && row.specialFlag >= 1 && row.specialFlag <= lastSealed;
}

// Prices in spirit stones: a random effect, a chosen one, and passing the effects on to another
// piece.
constexpr int32_t priceOfAny = 1'000, priceOfChosen = 10'000, priceOfPassing = 20'000;

// How many stones a chosen effect takes, before rounding down. Which stone it is depends on the
// piece: param1.
inline float StonesFor(const TeXiaoData& effect, const Inventory& row) {
  return float(effect.costNum) / 1000 * float(row.param2);
}
// How many stones it takes to pass effects on: half of the price of choosing them for the heir.
int32_t StonesToPass(const CsvManager& tables, const std::vector<int32_t>& effects,
                     const Inventory& heir);

// How many pieces of that great realm the player must have forged for each time that he chooses an
// effect, and for each time that he passes effects on.
constexpr int32_t piecesPerChoice = 30, piecesPerPassing = 15;
// Whether a forged piece counts there. For a choice only common recipes do.
inline bool IsOf(const PeiFangData& recipe, int32_t greatRealm, bool forChoice) {
  constexpr int32_t lastCommon = 13;
  return recipe.skillLv == greatRealm &&
         (!forChoice || (recipe.skillLv <= lastCommon && recipe.rootType <= lastCommon));
}

}  // namespace SpecialEffects
