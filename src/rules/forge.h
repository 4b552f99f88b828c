#pragma once

#include "config/elixir.h"

// The other recipes are for elixirs.
inline bool IsForged(const PeiFangData& recipe) {
  constexpr int32_t lastKind = 100;
  return recipe.rootType <= lastKind;
}

// Each portion of stones makes a special effect likelier, by so much of ten thousand.
constexpr int32_t mostStonePortions = 6, effectRatePerPortion = 50;
