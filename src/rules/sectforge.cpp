#include "rules/sectforge.h"

#include <algorithm>

#include "rules/goods.h"

using namespace GameServerMessage;

// Returns what the sect's forge needs to make an item, or nullptr if it can't make it. Each `type`
// means one item, but BTN03 means four treasures. `treasure` chooses one of these, from 0 to 3.
const SectRecipe* SectRecipeFor(CmdMenPaiLianQiType type, int32_t treasure) {
  // Returns the recipe for a treasure that is made from two others.
  const auto fuse = [](int32_t number, int32_t product, int32_t first, int32_t second,
                       int32_t level) {
    return SectRecipe{.type = VQMenPaiLianQiType_BTN03,
                      .param = number,
                      .product = product,
                      .items = {{Goods::lowStone, 10'000}, {Goods::treasureSoul, 10}},
                      .treasures = {first, second},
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
      fuse(0, 50001, 50007, 50008, 25),
      fuse(1, 50002, 50010, 50006, 35),
      fuse(2, 50003, 50009, 50005, 35),
      fuse(3, 50004, 50015, 50006, 40),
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
