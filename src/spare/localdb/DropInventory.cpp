#include "spare/localdb/DropInventory.h"

#include "config/NetManager.h"
#include "config/monster.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "spare/localdb/PlayerInfoManager.h"

std::vector<Shared<InventoryItem>> DropInventory::DropIt(int dropBoxID, bool isEffectDoubleDrop) {
  const PlayerInfoManager& game = OfflineGame();
  const DropBox& box = game.dropbox[dropBoxID];
  const float lucky = game.character01 ? game.character01->battleProperty._lucky : 0;
  const float common = lucky / 500 + 1 + float(NetManager::_instance->totalEquipRate) / 1000;

  std::vector<Shared<InventoryItem>> dropped;
  for (size_t i = 0; i < box.itemInfoArray.size(); ++i) {
    const int group = box.itemInfoArray[i], chance = box.uutputParamArray.at(i);
    // In each box, entry 11 is for divine weapons (shenbing), and entry 12 for rare equipment
    // (xiyou). The player can have bonuses that make these drop more often.
    float bonus = 0;
    if (group >= 1 && chance >= 1)
      bonus = i == 11   ? float(game.shenbingDropRatePro) / 10000
              : i == 12 ? float(game.xiyouDropRatePro) / 10000
                        : 0;
    if (float(ToolManager::RandomRange(0, 10000)) > float(chance) * (bonus + common)) continue;
    const Shared<InventoryItem> item = ChooseOneItFromGroup(group);
    if (!item->invetory) continue;
    dropped.push_back(item);
    if (isEffectDoubleDrop && ToolManager::CheckRate(game.doubleDropRate, 10000))
      dropped.push_back(std::make_shared<InventoryItem>(*item));
  }
  return dropped;
}

Shared<InventoryItem> DropInventory::ChooseOneItFromGroup(int dropGoodGroupID) {
  PlayerInfoManager& game = OfflineGame();
  const DropGoodGroup& group = game.dropGoodGroup[dropGoodGroupID];
  auto item = std::make_shared<InventoryItem>();
  if (group.totalWeight < 1) return item;
  const int drawn = ToolManager::RandomRange(0, group.totalWeight);
  const size_t place = std::ranges::lower_bound(group.itemInfoArray_weight, drawn) -
                       group.itemInfoArray_weight.begin();
  int id = group.itemInfoArray_id.at(place);
  // The player can find nine pieces of lucky jade a day. Later ones are replaced by broken jade.
  constexpr int luckyFinds[] = {106, 107}, instead = 105;
  if (std::ranges::count(luckyFinds, id) > 0) {
    if (game.xianzhiJiXiang > 8)
      id = instead;
    else
      ++game.xianzhiJiXiang;
  }
  item->invetory = game.inventory.Find(id);  // null for items that the offline game doesn't know
  item->count = group.itemInfoArray_num.at(place);
  return item;
}
