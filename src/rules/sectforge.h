#pragma once

#include <cstdint>
#include <vector>

#include "protocol/enums.h"

constexpr int levelToForgePieces = 150;

// A recipe for the forge of a sect.
struct SectRecipe {
  struct Stuff {
    int32_t id, count;
  };

  GameServerMessage::CmdMenPaiLianQiType type;
  int32_t param = 0;  // the number of the treasure; 0 for other recipes
  int32_t product;
  std::vector<Stuff> items;
  int64_t coin = 0, merit = 0;
  // The ids of two magic treasures from which the product is made, or 0 if the recipe needs none.
  // Each of them must have at least the level treasureLevel.
  int32_t treasures[2] = {}, treasureLevel = 0;
  int32_t piece = 0, pieceLevel = 0;  // equipment with at least this enhancement
};
const SectRecipe* SectRecipeFor(GameServerMessage::CmdMenPaiLianQiType type, int32_t treasure);
