#include "rules/sectforge.h"

#include <algorithm>

#include "rules/goods.h"

using namespace GameServerMessage;

// Returns what the sect's forge needs to make an item, or nullptr if it can't make it. Each `type`
// means one item, but BTN03 means four treasures. `treasure` chooses one of these, from 0 to 3.
const SectRecipe* SectRecipeFor(CmdMenPaiLianQiType type, int32_t treasure) {
  // Returns the recipe for a treasure that is made from two others with at least this level.
  const auto fuse = [](int32_t number, std::pair<int32_t, int32_t> others, int32_t level) {
    return SectRecipe{.type = VQMenPaiLianQiType_BTN03,
                      .param = number,
                      .product = 50001 + number,
                      .items = {{Goods::lowStone, 10'000}, {Goods::treasureSoul, 10}},
                      .treasures = {others.first, others.second},
                      .treasureLevel = level};
  };
  static const std::vector<SectRecipe> recipes = {
      {.type = VQMenPaiLianQiType_BTN01,
       .product = Goods::reforgingStone,
       .items = {{Goods::lowStone, 2000}},
       .coin = 10'000'000},
      {.type = VQMenPaiLianQiType_BTN02,
       .product = Goods::divineReforgingStone,
       .items = {{Goods::soulStone, 500}},
       .coin = 50'000'000},
      fuse(0, {50007, 50008}, 25),
      fuse(1, {50010, 50006}, 35),
      fuse(2, {50009, 50005}, 35),
      fuse(3, {50015, 50006}, 40),
      {.type = VQMenPaiLianQiType_BTN04,
       .product = 5036150,
       .items = {{Goods::goldMother, 10}},
       .merit = 3000,
       .piece = 5036135,
       .pieceLevel = 31},
      {.type = VQMenPaiLianQiType_BTN05,
       .product = 5046150,
       .items = {{Goods::goldMother, 10}},
       .merit = 3000,
       .piece = 5046135,
       .pieceLevel = 31},
      {.type = VQMenPaiLianQiType_BTN06,
       .product = 5016150,
       .items = {{Goods::skyCrystal, 240}},
       .merit = 20'000,
       .piece = 5016135,
       .pieceLevel = 40},
  };
  const auto recipe = std::ranges::find_if(
      recipes, [=](const SectRecipe& each) { return each.type == type && each.param == treasure; });
  return recipe == recipes.end() ? nullptr : &*recipe;
}
