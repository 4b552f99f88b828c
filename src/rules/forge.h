#pragma once

#include "config/elixir.h"

// Returns whether a recipe makes equipment. All other recipes make elixirs.
inline bool IsForged(const PeiFangData& recipe) {
  constexpr int32_t lastKind = 100;
  return recipe.rootType <= lastKind;
}

// Each portion of stones adds 0.5% to the chance that forged equipment has a special effect.
constexpr int32_t mostStonePortions = 6, effectRatePerPortion = 50;
