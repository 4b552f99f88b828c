#include <algorithm>
#include <iterator>
#include <set>

#include "config/csvmanager.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "player/InventoryItem.h"
#include "player/OfRole.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/bagsatlogin.h"
#include "player/serverlist.h"
#include "protocol/bag.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"

using namespace GameServerMessage;

namespace {

constexpr PlayerBags::Bag PlayerBags::*carried[] = {
    &PlayerBags::inventoryItemlist, &PlayerBags::magicWeaponItemList, &PlayerBags::daojuItemList,
    &PlayerBags::baoshiItemList, &PlayerBags::skillItemList};

// After a reconnect, the server lists all of the player's items again. An item that the client knew
// before stays in this set until the server has listed it.
std::set<std::shared_ptr<InventoryItem>>& Unlisted() {
  static OfRole<std::set<std::shared_ptr<InventoryItem>>> unlisted;
  return *unlisted;
}

// Changes the item itself instead of replacing it by a new one, because open panels hold a pointer
// to it.
void Refill(InventoryItem& stack, const PackageItemInfo& item) {
  stack.count = item.count;
  stack.bindFlag = item.bindFlag;
}
void Refill(InventoryItem& piece, const EquipInfo& equip) {
  piece.SetEquip(equip);
}
void Refill(InventoryItem& piece, const MagicWeaponInfo& magicWeapon) {
  piece.SetMagicWeapon(magicWeapon);
}

// Puts items from the server into the bag. An item that is known already stays the same object,
// because panels may show it.
template <class Record>
void Store(PlayerBags::Bag& bag, const std::vector<Record>& records) {
  ApplyEach(records, "item", [&](const Record& record) {
    const auto known = bag.find(record.index);
    bool isKept = known != bag.end();
    // After a reconnect, the server may have given the index of a known item to one of another
    // type.
    const bool isFromBefore = isKept && Unlisted().erase(known->second) > 0;
    if (isFromBefore) isKept = known->second->invetory->id == record.configID;
    if (isKept)
      Refill(*known->second, record);
    else
      bag[record.index] = InventoryItem::From(record);
  });
}

template <class Record>
void Remove(PlayerBags::Bag& bag, const std::vector<Record>& records) {
  for (const Record& record : records)
    if (bag.erase(record.index) == 0)
      Log::Info("no item {} with the index {}", record.configID, record.index);
}

template <class Record>
void Update(CmdPackageUpdateType type, PlayerBags::Bag& bag, const std::vector<Record>& records) {
  if (type == VQPACKAGEUPDATETYPE_UPDATE)
    Store(bag, records);
  else
    Remove(bag, records);
}

// Returns the bag with its items in this order. A bag keeps the order in which items were added.
template <class Less>
PlayerBags::Bag Sorted(const PlayerBags::Bag& bag, Less less) {
  std::vector<Shared<InventoryItem>> items;
  for (const auto& [index, item] : bag) items.push_back(item);
  std::ranges::stable_sort(items, less);
  PlayerBags::Bag sorted;
  for (const auto& item : items) sorted[item->index] = item;
  return sorted;
}

bool IsNewer(const Shared<InventoryItem>& a, const Shared<InventoryItem>& b) {
  return a->index > b->index;
}

}  // namespace

void BeginBags(const PlayerBags& bags) {
  Unlisted().clear();
  for (const auto bag : carried)
    for (const auto& [index, stack] : bags.*bag) Unlisted().insert(stack);
}

void EndBags(PlayerBags& bags) {
  for (const auto bag : carried)
    for (auto stack = (bags.*bag).begin(); stack != (bags.*bag).end();)
      stack = Unlisted().contains(stack->second) ? (bags.*bag).erase(stack) : std::next(stack);
  Unlisted().clear();
  Notifier::Notify(PlayerChange::Bag);
}

PlayerBags::Bag PlayerInfoForSocket::SortDic(const Bag& dic) {
  return Sorted(dic, [](const auto& a, const auto& b) {
    return a->invetory->orderIndex < b->invetory->orderIndex;
  });
}

void PlayerInfoForSocket::SortEquipDic() {
  inventoryItemlist = Sorted(inventoryItemlist, IsNewer);
}

void PlayerInfoForSocket::SortMagicDic() {
  magicWeaponItemList = Sorted(magicWeaponItemList, IsNewer);
}

// Fills the bags at the login. Herbs and skill books follow in another message,
// TocUpdatePackageMul.
void PlayerInfoForSocket::InitKnapsackAllInventory(const TocPackageAll& l) {
  Store(daojuItemList, l.Items);
  Store(baoshiItemList, l.BaoShis);
  Store(inventoryItemlist, l.Equips);
  Store(magicWeaponItemList, l.MagicWeapons);
  daojuItemList = SortDic(daojuItemList);
  baoshiItemList = SortDic(baoshiItemList);
  SortEquipDic();
  SortMagicDic();
  Notifier::Notify(PlayerChange::Bag);
}

// Adds, changes or removes a single item in the player's bags.
void PlayerInfoForSocket::UpdateInventoryToKnapsack(const TocUpdatePackageSingle& l) {
  if (l.Updatetype != VQPACKAGEUPDATETYPE_UPDATE && l.Updatetype != VQPACKAGEUPDATETYPE_DEL) return;
  const auto update = [&](Bag& bag, const auto& record) {
    Update(l.Updatetype, bag, std::vector{*record});
  };
  switch (l.type) {
    case VQPACKAGETYPE_ITEM:
      update(daojuItemList, l.Item);
      break;
    case VQPACKAGETYPE_BAOSHI:
      update(baoshiItemList, l.BaoShi);
      break;
    case VQPACKAGETYPE_EQUIP:
      update(inventoryItemlist, l.Equip);
      break;
    case VQPACKAGETYPE_MAGICWEAPON:
      update(magicWeaponItemList, l.MagicWeapon);
      break;
    case VQPACKAGETYPE_SKILLBOOK:
      update(skillItemList, l.skillBook);
      break;
  }
  Notifier::Notify(PlayerChange::Bag);
}

// Adds, changes or removes several items in the player's bags.
void PlayerInfoForSocket::UpdateMulInventory(const TocUpdatePackageMul& l) {
  Update(l.Updatetype, daojuItemList, l.Items);
  Update(l.Updatetype, baoshiItemList, l.BaoShis);
  Update(l.Updatetype, inventoryItemlist, l.Equips);
  Update(l.Updatetype, magicWeaponItemList, l.MagicWeapons);
  Update(l.Updatetype, skillItemList, l.SkillBooks);
  Notifier::Notify(PlayerChange::Bag);
}

// --- The storehouse ---

// Fills the storehouse when the server sends its content for the first time.
void PlayerInfoForSocket::UpdateChuWu(const TocCangKuAll& l) {
  if (isChuWuUpdate) return;  // afterwards NextOutItem keeps the lists up to date
  Store(daojuchuwuguiList, l.Items);
  Store(baoshichuwuguiList, l.BaoShis);
  Store(equipchuwuguiList, l.Equips);
  Store(magicWeaponchuwuguiList, l.MagicWeapons);
  Store(skillchuwuguiList, l.skillBooks);
  isChuWuUpdate = true;
  Notifier::Notify(PlayerChange::Storehouse);
}

// Moves an item from the bag to the storehouse (Put), or takes it out of the storehouse (Out).
void PlayerInfoForSocket::NextOutItem(CmdPackageType type, CangKuOpType optype, int64_t index) {
  struct Place {
    Bag PlayerBags::*bag;
    Bag PlayerBags::*storehouse;
  };
  constexpr Place places[] = {
      {&PlayerBags::daojuItemList, &PlayerBags::daojuchuwuguiList},
      {&PlayerBags::baoshiItemList, &PlayerBags::baoshichuwuguiList},
      {&PlayerBags::inventoryItemlist, &PlayerBags::equipchuwuguiList},
      {&PlayerBags::magicWeaponItemList, &PlayerBags::magicWeaponchuwuguiList},
      {&PlayerBags::skillItemList, &PlayerBags::skillchuwuguiList},
  };
  if (type < VQPACKAGETYPE_ITEM || type > VQPACKAGETYPE_SKILLBOOK) return;
  Bag& bag = this->*places[type - 1].bag;
  Bag& storehouse = this->*places[type - 1].storehouse;

  // An item that leaves the storehouse isn't added to the bag here, because the server sends a
  // separate message for that.
  if (optype == CangKuOpType::Put) {
    const auto item = bag.find(index);
    if (item == bag.end()) return MessageManger::Show("没有找到道具");
    storehouse[index] = item->second;
    bag.erase(index);
  } else if (optype == CangKuOpType::Out) {
    if (storehouse.erase(index) == 0) return MessageManger::Show("没有找到道具");
  }
  Notifier::Notify(PlayerChange::Storehouse);
}
