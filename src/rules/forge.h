#pragma once

#include "config/elixir.h"

// Whether a recipe makes gear. The others make elixirs.
inline bool IsForged(const PeiFangData& recipe) {
  constexpr int32_t lastKind = 100;
  return recipe.rootType <= lastKind;
}

// The player may add portions of stones to a recipe. Each raises the chance of a special effect, by
// so many ten-thousandths.
constexpr int32_t mostStonePortions = 6, effectRatePerPortion = 50;
