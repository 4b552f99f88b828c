#pragma once

#include <cstdint>
#include <vector>

#include "protocol/enums.h"

constexpr int levelToForgePieces = 150;

// What the forge of a sect makes, and what goes into its fire.
struct SectRecipe {
  struct Stuff {
    int32_t id, count;
  };

  GameServerMessage::CmdMenPaiLianQiType type;
  int32_t param = 0;  // of the treasures, which have one type
  int32_t product;
  std::vector<Stuff> items;
  int64_t coin = 0, merit = 0;
  int32_t treasures[2] = {}, treasureLevel = 0;  // none: 0
  int32_t piece = 0, pieceLevel = 0;             // enhanced so far
};
// None when there is no such recipe.
const SectRecipe* SectRecipeFor(GameServerMessage::CmdMenPaiLianQiType type, int32_t param);
