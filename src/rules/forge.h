#pragma once

#include "config/elixir.h"

// Returns whether a recipe makes equipment. All other recipes make elixirs.
inline bool IsForged(const PeiFangData& recipe) {
  constexpr int32_t lastKind = 100;
  return recipe.rootType <= lastKind;
}

// When the player forges equipment, he can add portions of stones. Each portion raises the chance
// of a special effect by 0.5%.
constexpr int32_t mostStonePortions = 6, effectRatePerPortion = 50;
// If he adds all portions, the maker's name on the equipment ends with this text. Such equipment
// yields more when it is taken apart.
constexpr const char* forgedAtBest = "满强化打造";
