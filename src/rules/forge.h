#pragma once

#include "config/elixir.h"

// Returns whether a recipe makes equipment. All other recipes make elixirs.
inline bool IsForged(const PeiFangData& recipe) {
  constexpr int32_t lastKind = 100;
  return recipe.rootType <= lastKind;
}

// When the player forges equipment, he can add several portions of stones. Each portion makes a
// special effect more likely, by effectRatePerPortion ten-thousandths.
constexpr int32_t mostStonePortions = 6, effectRatePerPortion = 50;
