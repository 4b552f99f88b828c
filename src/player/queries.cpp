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

// Returns the bag for items of this type.
Place WhereFound(InventoryType type) {
  switch (type) {
    using enum InventoryType;
    case Equip:
      return Gear;
    case MagicWeapon:
    case MagicWeaponPart:
      return Treasures;
    case Jewel:
      return Gems;
    default:
      return Props;
  }
}

Place WhereCounted(InventoryType type) {
  if (type == InventoryType::Herbs) return Materials;
  if (type == InventoryType::LingPo) return Gems;
  return WhereFound(type);
}

Place WherePaid(InventoryType type) {
  const Place place = WhereCounted(type);
  return place == Gear || place == Treasures ? Nowhere : place;
}

// Returns the bag in which a reward of this type needs a slot. Some types need none in any bag.
Place WhereRewarded(InventoryType type) {
  switch (type) {
    using enum InventoryType;
    case SkillBook:
      return Materials;
    case QingyuanSource:
    case Herbs:
    case LingPo:
    case GuanZhuShi:
    case GuBao:
    case None:
      return Nowhere;
    default:
      return WhereFound(type);
  }
}

const Inventory& KindOf(int id) {
  return CsvManager::_instance->inventory[id];
}

Shared<InventoryItem> Find(const PlayerBags::Bag& bag, int id, int isBind) {
  for (const auto& [index, item] : bag)
    if (item->invetory->id == id && item->bindFlag == isBind) return item;
  return nullptr;
}

// Chooses the stacks with which the player pays `count` items of this type. Returns false if he has
// too few. The same item can be in the bag twice: as a bound stack, which can't be traded, and as
// an unbound one. `bindType` becomes at least 1 if he has a bound stack, and 2 if he has both.
bool ChooseStacks(const PlayerBags& bags, int id, int64_t count, bool boundFirst,
                  std::vector<PackageItemInfo>& chosen, int& bindType) {
  const Inventory* kind = CsvManager::_instance->inventory.Find(id);
  const Place place = kind ? WherePaid(kind->InventoryType) : Nowhere;
  if (place == Nowhere) return false;
  Shared<InventoryItem> bound, unbound;
  for (const auto& [index, item] : bags.*places[place].bag)
    if (item->invetory->id == id && item->count > 0) (item->IsBound() ? bound : unbound) = item;
  if (!bound && !unbound) return false;
  constexpr int onlyBound = 1, both = 2;
  if (bound) bindType = std::max(bindType, unbound ? both : onlyBound);

  for (const auto& stack : {boundFirst ? bound : unbound, boundFirst ? unbound : bound}) {
    if (!stack || count <= 0) continue;
    const int taken = int(std::min<int64_t>(stack->count, count));
    count -= taken;
    chosen.push_back(
        {.index = stack->index, .configID = id, .count = taken, .bindFlag = stack->bindFlag});
  }
  return count <= 0;
}

bool IsForTreasures(EquipType type) {
  return type == EquipType::MagicWeapon || type == EquipType::MagicWeaponPart01 ||
         type == EquipType::MagicWeaponPart02;
}

}  // namespace

// Counts the items of a kind in the bag `temp`, or without it in the bag where this kind is kept.
int PlayerInfoForSocket::ComputeInventoryNum(int id, const Bag* temp) const {
  const Inventory& kind = KindOf(id);
  int count = 0;
  for (const auto& [index, item] :
       temp ? *temp : this->*places[WhereCounted(kind.InventoryType)].bag)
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
  return Find(temp ? *temp : this->*places[WhereFound(kind.InventoryType)].bag, id, isBind);
}

Shared<InventoryItem> PlayerInfoForSocket::GetCangKuInventoryInfo(int id, int isBind,
                                                                  const Bag* temp) const {
  const Inventory& kind = KindOf(id);
  return Find(temp ? *temp : this->*places[WhereFound(kind.InventoryType)].storehouse, id, isBind);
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
    const Place place = WhereRewarded(kind->InventoryType);
    const bool isStacked = place == Props || place == Gems || place == Materials;
    if (place != Nowhere &&
        !(isStacked && ComputeInventoryNum(id, &(this->*places[place].bag)) > 0))
      ++added[place];
  }
  for (Place place : {Gear, Props, Gems, Treasures, Materials}) {
    if (!added[place] ||
        int64_t((this->*places[place].bag).size() + added[place]) <= inventoryNumMax)
      continue;
    MessageManger::Show(places[place].fullText);
    return true;
  }
  return false;
}

// Returns the stacks with which the player pays, or nothing if he has too few items. Some stacks
// are bound, so he can't trade them. With bUseBind he pays with these first.
PlayerInfoForSocket::Cost PlayerInfoForSocket::GetCostItemsForUseBind(bool bUseBind,
                                                                      const std::vector<int>& ids,
                                                                      const std::vector<int>& nums,
                                                                      int times,
                                                                      int& bBindType) const {
  bBindType = 0;
  std::vector<PackageItemInfo> stacks;
  for (size_t i = 0; i < ids.size(); ++i)
    if (!ChooseStacks(*this, ids[i], int64_t{nums.at(i)} * times, bUseBind, stacks, bBindType))
      return {};
  return stacks;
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
