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
#include "player/state/Find.h"
#include "protocol/bag.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"

using namespace GameServerMessage;

namespace {

// The lists of the items that the player carries, and of those in his storehouse, by their type.
struct Place {
  CmdPackageType type;
  PlayerBags::Bag PlayerBags::*bag, PlayerBags::*storehouse;
};
constexpr Place places[] = {
    {VQPACKAGETYPE_ITEM, &PlayerBags::daojuItemList, &PlayerBags::daojuchuwuguiList},
    {VQPACKAGETYPE_BAOSHI, &PlayerBags::baoshiItemList, &PlayerBags::baoshichuwuguiList},
    {VQPACKAGETYPE_EQUIP, &PlayerBags::inventoryItemlist, &PlayerBags::equipchuwuguiList},
    {VQPACKAGETYPE_MAGICWEAPON, &PlayerBags::magicWeaponItemList,
     &PlayerBags::magicWeaponchuwuguiList},
    {VQPACKAGETYPE_SKILLBOOK, &PlayerBags::skillItemList, &PlayerBags::skillchuwuguiList},
};

// After a reconnect, the server sends all of the player's items again. These are the items that the
// client has from before and that the server hasn't sent again yet. EndBags removes what remains.
std::set<std::shared_ptr<InventoryItem>>& UnconfirmedItems() {
  static OfRole<std::set<std::shared_ptr<InventoryItem>>> items;
  return *items;
}

// Changes the item itself and doesn't replace it, because open panels hold a pointer to it.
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

// Puts items from the server into the bag. Panels may show the known ones, so these objects stay.
// Only after a reconnect, another item may have the index of a known one, and then replaces it.
template <class Record>
void Store(PlayerBags::Bag& bag, const std::vector<Record>& records) {
  ApplyEach(records, "item", [&](const Record& record) {
    const Shared<InventoryItem> known = Find(bag, record.index);
    const bool isFromBeforeReconnect = UnconfirmedItems().erase(known) > 0;  // so EndBags keeps it
    const bool isReplaced = isFromBeforeReconnect && known->invetory->id != record.configID;
    if (known && !isReplaced)
      Refill(*known, record);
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
  UnconfirmedItems().clear();
  for (const Place& place : places)
    for (const auto& [index, stack] : bags.*place.bag) UnconfirmedItems().insert(stack);
}

// Removes the items that the server hasn't listed again, because the player has lost them.
void EndBags(PlayerBags& bags) {
  for (const Place& place : places) {
    PlayerBags::Bag& bag = bags.*place.bag;
    for (auto stack = bag.begin(); stack != bag.end();)
      stack = UnconfirmedItems().contains(stack->second) ? bag.erase(stack) : std::next(stack);
  }
  UnconfirmedItems().clear();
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

// Fills the bags at the login. Herbs and skill books follow in a TocUpdatePackageMul.
void PlayerInfoForSocket::InitKnapsackAllInventory(const TocPackageAll& bags) {
  Store(daojuItemList, bags.Items);
  Store(baoshiItemList, bags.BaoShis);
  Store(inventoryItemlist, bags.Equips);
  Store(magicWeaponItemList, bags.MagicWeapons);
  daojuItemList = SortDic(daojuItemList);
  baoshiItemList = SortDic(baoshiItemList);
  SortEquipDic();
  SortMagicDic();
  Notifier::Notify(PlayerChange::Bag);
}

// Adds or changes a single item in the player's bags (VQPACKAGEUPDATETYPE_UPDATE), or removes it.
void PlayerInfoForSocket::UpdateInventoryToKnapsack(const TocUpdatePackageSingle& l) {
  if (l.Updatetype != VQPACKAGEUPDATETYPE_UPDATE && l.Updatetype != VQPACKAGEUPDATETYPE_DEL) return;
  const auto update = [&](Bag& bag, const auto& record) {
    Update(l.Updatetype, bag, std::vector{*record});  // throws if the message has no record
  };
  if (l.type == VQPACKAGETYPE_ITEM) update(daojuItemList, l.Item);
  if (l.type == VQPACKAGETYPE_BAOSHI) update(baoshiItemList, l.BaoShi);
  if (l.type == VQPACKAGETYPE_EQUIP) update(inventoryItemlist, l.Equip);
  if (l.type == VQPACKAGETYPE_MAGICWEAPON) update(magicWeaponItemList, l.MagicWeapon);
  if (l.type == VQPACKAGETYPE_SKILLBOOK) update(skillItemList, l.skillBook);
  Notifier::Notify(PlayerChange::Bag);
}

// Adds, changes or removes several items in the player's bags.
void PlayerInfoForSocket::UpdateMulInventory(const TocUpdatePackageMul& changes) {
  Update(changes.Updatetype, daojuItemList, changes.Items);
  Update(changes.Updatetype, baoshiItemList, changes.BaoShis);
  Update(changes.Updatetype, inventoryItemlist, changes.Equips);
  Update(changes.Updatetype, magicWeaponItemList, changes.MagicWeapons);
  Update(changes.Updatetype, skillItemList, changes.SkillBooks);
  Notifier::Notify(PlayerChange::Bag);
}

// --- The storehouse ---

// Fills the storehouse when the server sends its content for the first time.
void PlayerInfoForSocket::UpdateChuWu(const TocCangKuAll& content) {
  if (isChuWuUpdate) return;  // afterwards NextOutItem keeps the lists up to date
  Store(daojuchuwuguiList, content.Items);
  Store(baoshichuwuguiList, content.BaoShis);
  Store(equipchuwuguiList, content.Equips);
  Store(magicWeaponchuwuguiList, content.MagicWeapons);
  Store(skillchuwuguiList, content.skillBooks);
  isChuWuUpdate = true;
  Notifier::Notify(PlayerChange::Storehouse);
}

// Moves an item from the bag to the storehouse (Put), or takes it out of the storehouse (Out).
void PlayerInfoForSocket::NextOutItem(CmdPackageType type, CangKuOpType optype, int64_t index) {
  const auto place = std::ranges::find(places, type, &Place::type);
  if (place == std::end(places)) return;
  Bag& bag = this->*place->bag;
  Bag& storehouse = this->*place->storehouse;

  // An item that is taken out isn't added to the bag here: the server sends a message for that.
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
