#pragma once

#include <cstdint>
#include <vector>

#include "protocol/enums.h"

constexpr int levelToForgePieces = 150;

// A recipe for the forge of a sect: what is made, and what it costs.
struct SectRecipe {
  struct Stuff {
    int32_t id, count;
  };

  GameServerMessage::CmdMenPaiLianQiType type;
  int32_t param = 0;  // the number of the treasure; 0 for other recipes
  int32_t product;
  std::vector<Stuff> items;
  int64_t coin = 0, merit = 0;
  // Two magic treasures that the recipe uses up, with at least treasureLevel. 0 means none.
  int32_t treasures[2] = {}, treasureLevel = 0;
  int32_t piece = 0, pieceLevel = 0;  // equipment with at least this enhancement
};
// Returns a recipe, or nullptr. Only recipes for treasures have a `param`.
const SectRecipe* SectRecipeFor(GameServerMessage::CmdMenPaiLianQiType type, int32_t param);
