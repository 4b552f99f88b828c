#include "spare/localdb/DropInventory.h"

#include "config/NetManager.h"
#include "config/monster.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "spare/localdb/PlayerInfoManager.h"

namespace {

constexpr int certain = 10'000;  // a chance of 100 %

// Returns how much more often all items drop than the drop boxes say. 500 points of luck double the
// chances, and so does a rate of 1000 that is set for the whole server.
float DropFactor() {
  const auto& leader = OfflineGame().character01;
  const float luck = leader ? leader->battleProperty._lucky : 0;
  return luck / 500 + 1 + float(NetManager::_instance->totalEquipRate) / 1000;
}

// Returns what the player's bonus for divine weapons or for rare equipment adds to DropFactor. Both
// are always in the same entries of a drop box.
float BonusFor(size_t entry) {
  constexpr size_t divineWeapons = 11, rareEquipment = 12;
  const PlayerInfoManager& game = OfflineGame();
  if (entry == divineWeapons) return float(game.shenbingDropRatePro) / certain;
  return entry == rareEquipment ? float(game.xiyouDropRatePro) / certain : 0;
}

// The player can find nine pieces of lucky jade a day. Returns broken jade in place of later ones.
int ReplaceSurplusJade(int id) {
  constexpr int brokenJade = 105, cloudJade = 106, wishJade = 107, mostPerDay = 9;
  if (id != cloudJade && id != wishJade) return id;
  int& foundToday = OfflineGame().xianzhiJiXiang;
  if (foundToday >= mostPerDay) return brokenJade;
  ++foundToday;
  return id;
}

}  // namespace

// Draws what the player finds in this box. Each entry has its own chance, which grows with his luck
// and his bonuses. If isEffectDoubleDrop is true, he can get an item twice.
std::vector<Shared<InventoryItem>> DropInventory::DropIt(int dropBoxID, bool isEffectDoubleDrop) {
  const PlayerInfoManager& game = OfflineGame();
  const DropBox& box = game.dropbox[dropBoxID];
  const float factorForAll = DropFactor();
  std::vector<Shared<InventoryItem>> dropped;
  for (size_t entry = 0; entry < box.itemInfoArray.size(); ++entry) {
    const float factor = factorForAll + BonusFor(entry);
    const float chance = float(box.uutputParamArray.at(entry)) * factor;
    if (float(ToolManager::RandomRange(0, certain)) > chance) continue;
    const Shared<InventoryItem> item = ChooseOneItFromGroup(box.itemInfoArray[entry]);
    if (!item->invetory) continue;
    dropped.push_back(item);
    if (isEffectDoubleDrop && ToolManager::CheckRate(game.doubleDropRate, certain))
      dropped.push_back(std::make_shared<InventoryItem>(*item));
  }
  return dropped;
}

// Draws an item by weight. Each number in itemInfoArray_weight is the sum of the weights up to this
// item. By the game's rule, the weights 30 and 70 mean that the numbers 0 to 30 bring the first
// item and 31 to 99 the second one, so the first one is slightly more frequent.
Shared<InventoryItem> DropInventory::ChooseOneItFromGroup(int dropGoodGroupID) {
  const PlayerInfoManager& game = OfflineGame();
  const DropGoodGroup& group = game.dropGoodGroup[dropGoodGroupID];
  auto item = std::make_shared<InventoryItem>();
  if (group.totalWeight < 1) return item;
  const int drawn = ToolManager::RandomRange(0, group.totalWeight);
  const size_t place = std::ranges::lower_bound(group.itemInfoArray_weight, drawn) -
                       group.itemInfoArray_weight.begin();
  const int id = ReplaceSurplusJade(group.itemInfoArray_id.at(place));
  item->invetory = game.inventory.Find(id);  // null for items that the offline game doesn't know
  item->count = group.itemInfoArray_num.at(place);
  return item;
}
