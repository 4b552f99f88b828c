#include "sandbox/drops.h"

#include "battle/Dice.h"
#include "config/csvmanager.h"
#include "config/monster.h"

using namespace GameServerMessage;

// Draws random items from a row of the table dropbox. The result may be empty.
std::vector<ItemInfo> Draw(const CsvManager& tables, Dice& dice, int32_t dropBox) {
  std::vector<ItemInfo> drawn;
  const DropBox* box = tables.dropbox.Find(dropBox);
  if (!box) return drawn;
  for (size_t i = 0; i < box->itemInfoArray.size(); ++i) {
    const DropGoodGroup* group = tables.dropGoodGroup.Find(box->itemInfoArray[i]);
    if (!group || group->totalWeight < 1 || !dice.CheckRate(box->uutputParamArray[i])) continue;
    // Each weight includes those before it, so the first one above `number` is the drawn item's.
    const std::vector<int32_t>& weights = group->itemInfoArray_weight;
    const int32_t number = dice.Draw(0, group->totalWeight);
    const size_t place = size_t(std::ranges::upper_bound(weights, number) - weights.begin());
    drawn.push_back(
        {.id = group->itemInfoArray_id[place], .count = group->itemInfoArray_num[place]});
  }
  return drawn;
}
