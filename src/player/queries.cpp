#include <algorithm>
#include <array>

#include "config/csvmanager.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "engine/Log.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "rules/goods.h"
#include "rules/lineup.h"

using GameServerMessage::PackageItemInfo;

// Searches the player's bags for items, for free slots, and for stacks that can pay a price.

namespace {

enum Place { Gear, Treasures, Props, Gems, Materials, Nowhere };

struct PlaceBags {
  PlayerBags::Bag PlayerBags::*bag;
  PlayerBags::Bag PlayerBags::*storehouse;
  const char* fullText;
};
constexpr PlaceBags places[] = {
    {&PlayerBags::inventoryItemlist, &PlayerBags::equipchuwuguiList,
     "装备背包空间不足，无法领取！"},
    {&PlayerBags::magicWeaponItemList, &PlayerBags::magicWeaponchuwuguiList,
     "法宝背包空间不足，无法领取！"},
    {&PlayerBags::daojuItemList, &PlayerBags::daojuchuwuguiList, "道具背包空间不足，无法领取！"},
    {&PlayerBags::baoshiItemList, &PlayerBags::baoshichuwuguiList, "宝石背包空间不足，无法领取！"},
    {&PlayerBags::skillItemList, &PlayerBags::skillchuwuguiList, "材料背包空间不足，无法领取！"},
};

// Returns the bag in which GetInventoryInfo searches for items of this type.
Place BagToSearch(InventoryType type) {
  using enum InventoryType;
  if (type == Equip) return Gear;
  if (type == MagicWeapon || type == MagicWeaponPart) return Treasures;
  return type == Jewel ? Gems : Props;
}

Place BagToCount(InventoryType type) {
  if (type == InventoryType::Herbs) return Materials;
  if (type == InventoryType::LingPo) return Gems;
  return BagToSearch(type);
}

// Returns the bag with the stacks that can pay a price. Nobody pays with equipment or treasures.
Place BagToPayFrom(InventoryType type) {
  const Place place = BagToCount(type);
  return place == Gear || place == Treasures ? Nowhere : place;
}

// Returns the bag that must have room for a reward of this type, or Nowhere if none must.
Place BagForReward(InventoryType type) {
  switch (type) {
    using enum InventoryType;
    case SkillBook:
      return Materials;  // the bag for materials also holds all skill books
    case QingyuanSource:
    case Herbs:
    case LingPo:
    case GuanZhuShi:
    case GuBao:
    case None:
      return Nowhere;  // the player gets these even if his bags are full
    default:
      return BagToSearch(type);
  }
}

const PlayerBags::Bag& BagAt(const PlayerBags& bags, Place place) {
  return bags.*places[place].bag;
}

const Inventory& KindOf(int id) {
  return CsvManager::_instance->inventory[id];
}

Shared<InventoryItem> Find(const PlayerBags::Bag& bag, int id, int isBind) {
  for (const auto& [index, item] : bag)
    if (item->invetory->id == id && item->bindFlag == isBind) return item;
  return nullptr;
}

// The player can't trade bound items, so they have their own stack. Each is null if he has none.
struct Stacks {
  Shared<InventoryItem> bound, unbound;
};

// Returns the stacks of an item with which the player can pay. The bag has at most one bound and
// one unbound stack of each item, because the server adds new items to these.
Stacks StacksToPay(const PlayerBags& bags, int id) {
  Stacks stacks;
  const Inventory* kind = CsvManager::_instance->inventory.Find(id);
  const Place place = kind ? BagToPayFrom(kind->InventoryType) : Nowhere;
  if (place == Nowhere) return stacks;
  for (const auto& [index, item] : BagAt(bags, place)) {
    if (item->invetory->id != id || item->count < 1) continue;
    Shared<InventoryItem>& stack = item->IsBound() ? stacks.bound : stacks.unbound;
    stack = item;
  }
  return stacks;
}

bool IsForTreasures(EquipType type) {
  return type == EquipType::MagicWeapon || type == EquipType::MagicWeaponPart01 ||
         type == EquipType::MagicWeaponPart02;
}

}  // namespace

// Counts the items of a kind in the bag `temp`, or without it in the bag where this kind is kept.
int PlayerInfoForSocket::ComputeInventoryNum(int id, const Bag* temp) const {
  const Inventory& kind = KindOf(id);
  const Bag& bag = temp ? *temp : BagAt(*this, BagToCount(kind.InventoryType));
  int count = 0;
  for (const auto& [index, item] : bag)
    if (item->invetory->id == id) count += item->count;
  return count;
}

int PlayerInfoForSocket::GetIsSatisfyNumber(int inventoryId) const {
  return ComputeInventoryNum(inventoryId, &daojuItemList);
}

int PlayerInfoForSocket::XianJingCount() const {
  return ComputeInventoryNum(Goods::crystalShard);
}

// Nobody calls it yet.
bool PlayerInfoForSocket::ComputeInventoryNumHint(int id, int count, const Bag* temp) const {
  if (ComputeInventoryNum(id, temp) >= count) return true;
  MessageManger::Show(fmt::format("{}小于{}", KindOf(id).name, count));
  return false;
}

Shared<InventoryItem> PlayerInfoForSocket::GetInventoryInfo(int id, int isBind,
                                                            const Bag* temp) const {
  const Inventory& kind = KindOf(id);
  return Find(temp ? *temp : BagAt(*this, BagToSearch(kind.InventoryType)), id, isBind);
}

Shared<InventoryItem> PlayerInfoForSocket::GetCangKuInventoryInfo(int id, int isBind,
                                                                  const Bag* temp) const {
  const Inventory& kind = KindOf(id);
  return Find(temp ? *temp : this->*places[BagToSearch(kind.InventoryType)].storehouse, id, isBind);
}

// Returns whether a bag has no room for new items of these kinds. Then the player gets a message.
bool PlayerInfoForSocket::CheckKnapsackFull(const std::vector<int>& inventoryIDs) const {
  std::array<size_t, std::size(places)> added{};
  for (int id : inventoryIDs) {
    if (id == 0) continue;
    const Inventory* kind = CsvManager::_instance->inventory.Find(id);
    if (!kind) {
      Log::Info("PlayerInfoForSocket CheckKnapsackFull {} nil", id);
      continue;
    }
    if (CsvManager::_instance->itemAutoUseData.Find(id)) continue;  // used at once, needs no slot
    const Place place = BagForReward(kind->InventoryType);
    if (place == Nowhere) continue;
    const bool isStacked = place == Props || place == Gems || place == Materials;
    const bool joinsStack = isStacked && ComputeInventoryNum(id, &BagAt(*this, place)) > 0;
    if (!joinsStack) ++added[place];
  }
  for (Place place : {Gear, Props, Gems, Treasures, Materials}) {
    const size_t needed = BagAt(*this, place).size() + added[place];
    if (added[place] == 0 || int64_t(needed) <= inventoryNumMax) continue;
    MessageManger::Show(places[place].fullText);
    return true;
  }
  return false;
}

// Returns the items with which the player pays a price `times` times, or nothing if he has too few.
// `boundFirst` says whether he first pays with bound items, which he can't trade, or with unbound
// ones. What he makes from bound items is bound, too. bBindType says whether he can choose: it is 2
// if he has the same item bound and unbound, otherwise 1 if he has any bound ones, and 0 if not.
PlayerInfoForSocket::Cost PlayerInfoForSocket::GetCostItemsForUseBind(bool boundFirst,
                                                                      const std::vector<int>& ids,
                                                                      const std::vector<int>& nums,
                                                                      int times,
                                                                      int& bBindType) const {
  bBindType = 0;
  std::vector<PackageItemInfo> cost;
  for (size_t i = 0; i < ids.size(); ++i) {
    int64_t missing = int64_t{nums.at(i)} * times;
    const auto [bound, unbound] = StacksToPay(*this, ids[i]);
    if (!bound && !unbound) return {};
    bBindType = std::max(bBindType, bound && unbound ? 2 : bound ? 1 : 0);
    const Shared<InventoryItem> first = boundFirst ? bound : unbound;
    const Shared<InventoryItem> second = boundFirst ? unbound : bound;
    for (const auto& stack : {first, second}) {
      if (!stack || missing <= 0) continue;
      const int taken = int(std::min<int64_t>(stack->count, missing));
      missing -= taken;
      cost.push_back(
          {.index = stack->index, .configID = ids[i], .count = taken, .bindFlag = stack->bindFlag});
    }
    if (missing > 0) return {};
  }
  return cost;
}

// Returns the items in the player's bag that the character can wear in this place.
std::vector<Shared<InventoryItem>> PlayerInfoForSocket::GetCanEquipItemList(
    EquipType type, const CharacterData* character) const {
  if (type == EquipType::None) return {};
  const Bag& bag = IsForTreasures(type) ? magicWeaponItemList : inventoryItemlist;
  std::vector<Shared<InventoryItem>> found;
  for (const auto& [index, item] : bag) {
    const bool isSealed = item->fengYinFlag == Seal::Closed;
    if (item->invetory->EquipType == type && !isSealed && item->CheckCanEquipByJob(character))
      found.push_back(item);
  }
  return found;
}

int PlayerInfoForSocket::ReSerchCharIndexForEquipIndex(int64_t equipIndex) const {
  for (const auto& [hero, character] : characterData)
    if (character->equipInCharacterItemData.contains(equipIndex)) return character->index;
  return 0;
}

int PlayerInfoForSocket::GetposedNum() const {
  const auto placed = std::ranges::count_if(
      characterData, [](const auto& character) { return character.second->pos > 0; });
  return int(std::min<int64_t>(placed, mostFighters));
}

int PlayerInfoForSocket::GetZhuanshengCharacterId() const {
  return zhuanshengCharacterId < 1 ? 0 : characterDataIndexForId.at(zhuanshengCharacterId);
}
