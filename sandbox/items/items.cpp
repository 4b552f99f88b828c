#include <algorithm>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "player/decompose.h"
#include "protocol/bag.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "rules/bag.h"
#include "rules/pills.h"
#include "rules/quality.h"
#include "sandbox/GameServer.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/drops.h"
#include "sandbox/home/home.h"
#include "sandbox/items/bags.h"
#include "sandbox/pairs.h"
#include "sandbox/social/chats.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// UseOf returns what an item is for. NumberIn says more, such as a number of coins or a pill's id.
InfoType UseOf(const Inventory& kind) {
  return kind.infoTypes.empty() ? InfoType::None : kind.infoTypes[0];
}
int32_t NumberIn(const Inventory& kind) {
  return kind.values.empty() ? 0 : kind.values[0];
}

// Returns the id of the table row with a chest's possible contents, or 0 for other items.
int32_t ContentsOf(const Inventory& kind) {
  if (kind.dropBoxID) return kind.dropBoxID;
  return UseOf(kind) == InfoType::RandomNumTreature ? NumberIn(kind) : 0;
}

// Tells all players if there was a rare item in the chest. Only the first such item is named.
void ProclaimRareFind(Visit& visit, const Inventory& chest, const std::vector<ItemInfo>& finds) {
  for (const ItemInfo& find : finds) {
    const Inventory* kind = visit.server.tables.inventory.Find(find.id);
    if (kind && kind->quality >= Quality::Red)
      return Proclaim(visit.server, Announcement::RareFind,
                      {visit.player.props->ActorName, chest.name}, {find});
  }
}

// Returns the paired value that is 1 when the player knows the technique in this book, or 0.
int32_t TechniqueIn(const Inventory& kind) {
  return UseOf(kind) == InfoType::XianDaoShu   ? Paired::xiandaoshu
         : UseOf(kind) == InfoType::FenShenShu ? Paired::fenshenshu
                                               : 0;
}

// Returns which of the player's numbers in Paired an item with this use raises, if any.
std::optional<int32_t> ValueRaisedBy(InfoType use) {
  static const std::map<InfoType, int32_t> values = {
      {InfoType::JiaoYiCard, Paired::dealMoney},  // the money of the auction house
      {InfoType::JingLiCard, Paired::JingLi},     // the player's energy
      {InfoType::LeiTaiJiFenQuan, Paired::LeiTaiLocalScore},
      {InfoType::QiYuanPointCard, Paired::qiyuandian},
      {InfoType::LianYuJiFenCard, Paired::wujinlianyuscore}};
  const auto value = values.find(use);
  return value == values.end() ? std::nullopt : std::optional(value->second);
}

// Returns whether this is a technique or furniture. The player needs one only once, and keeps it.
bool LastsForEver(const Inventory& kind) {
  return TechniqueIn(kind) || UseOf(kind) == InfoType::JiaYuanZhuangShi;
}
bool HasAlready(const Visit& visit, const Inventory& kind) {
  if (const int32_t technique = TechniqueIn(kind)) return visit.ValueOf(technique) != 0;
  return std::ranges::count(visit.player.Of<TocUpdateJiaYuanInfo>().jiajuIDs, kind.id) > 0;
}
void KeepForEver(Visit& visit, const Inventory& kind) {
  if (const int32_t technique = TechniqueIn(kind)) return visit.SetValue(technique, 1);
  visit.player.Of<TocUpdateJiaYuanInfo>().jiajuIDs.push_back(kind.id);
  TellHome(visit, HomePart::Furniture);
}

bool IsPill(const Inventory& kind) {
  return UseOf(kind) == InfoType::QiFuGuoShi;
}

// Returns whether the player can take these pills. There is a limit in total, and one for a week.
bool MaySwallow(const Visit& visit, const Inventory& kind, int32_t count) {
  if (visit.player.props->JingjieLevel < kind.jingJieLv) return false;
  const DanYaoData* pill = visit.server.tables.danyaoData.Find(NumberIn(kind));
  if (!pill) return true;  // items that aren't in this table have no limit
  const std::vector<PackageItemInfo>& swallowed = visit.player.pills;
  const auto same = std::ranges::find(swallowed, kind.id, &PackageItemInfo::configID);
  const PillsLeft left(*pill, same == swallowed.end() ? nullptr : &*same);
  return count <= std::min(left.ever, left.thisWeek);
}

void Swallow(Visit& visit, int32_t id, int32_t count) {
  PackageItemInfo& record = FindOrAdd(visit.player.pills, &PackageItemInfo::configID, id);
  record.count += count;
  record.bindFlag += count;  // counts the pills of this week
  visit.Push(TocUpdateDanyanInfo{.items = {record}});
  visit.PushStats(visit.MainCharacter());
}

// Returns whether using an item has an effect. If not, it stays in the bag.
bool HasEffect(const Inventory& kind) {
  if (ContentsOf(kind) || LastsForEver(kind) || IsPill(kind)) return true;
  const InfoType use = UseOf(kind);
  if (use == InfoType::JingjieXiuwei) return true;  // also without a number, as GainFrom explains
  const bool isExp = use == InfoType::Exp || use == InfoType::Level;
  return NumberIn(kind) > 0 && (isExp || ValueRaisedBy(use) || CurrencyOf(use));
}

// Gives the main character `amount` points of experience. For items that bring levels, it is
// `amount` times what he needs for his next level.
void GainExp(Visit& visit, InfoType use, int64_t amount) {
  CharTotalData& hero = visit.MainCharacter();
  const UpGradeData* level = visit.server.tables.upGradeData.Find(hero.mainData->lv);
  const int64_t expToNextLevel = level ? level->upExp : 0;
  hero.mainData->exp += use == InfoType::Level ? expToNextLevel * amount : amount;
  visit.LevelUpAndPush(hero);
}

// Gives the player the money, experience or energy in these items. Other items have none.
void GainFrom(Visit& visit, const Inventory& kind, int32_t count) {
  const InfoType use = UseOf(kind);
  // If a cultivation item names no amount, the player's realm decides how much it gives.
  const bool isByRealm = use == InfoType::JingjieXiuwei && NumberIn(kind) == 0;
  const int64_t each = isByRealm ? InsightAt(visit.player.props->JingjieLevel) : NumberIn(kind);
  const int64_t amount = each * count;
  if (const CmdPropType currency = CurrencyOf(use)) visit.Gain(currency, amount);
  if (const auto value = ValueRaisedBy(use)) visit.AddToValue(*value, int32_t(amount));
  if (use == InfoType::Exp || use == InfoType::Level) GainExp(visit, use, amount);
}

// Opens chests of this kind. Returns what the player has found in them.
std::vector<ItemInfo> Open(Visit& visit, const Inventory& chest, int32_t count, bool areBound) {
  std::vector<ItemInfo> finds;
  for (int32_t opened = 0; opened < count; ++opened)
    for (const ItemInfo& item : Draw(visit.server.tables, visit.server.dice, ContentsOf(chest)))
      AddUp(finds, item);
  visit.Give(finds, areBound);  // the contents of a bound chest are bound, too
  ProclaimRareFind(visit, chest, finds);
  return finds;
}

// The player uses an item: he opens a chest, swallows a pill, or gets what the item is worth.
void Use(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem& reply) {
  const Inventory& kind = visit.KindOf(ask.index);
  if (!HasEffect(kind)) throw Refusal{RET_FAIL};
  if (LastsForEver(kind)) {  // a technique or furniture
    if (HasAlready(visit, kind)) throw Refusal{RET_FAIL};
    visit.TakeFrom(ask.index);
    return KeepForEver(visit, kind);
  }
  if (IsPill(kind) && !MaySwallow(visit, kind, ask.count)) throw Refusal{RET_FAIL};
  const bool isBound = IsBound(visit.player, ask.index);
  visit.TakeFrom(ask.index, ask.count);
  GainFrom(visit, kind, ask.count);
  if (IsPill(kind)) Swallow(visit, kind.id, ask.count);
  if (ContentsOf(kind)) reply.itemRewards = Open(visit, kind, ask.count, isBound);
}

// Returns the gems, souls and stones that the player gets back when he sells this equipment.
std::vector<ItemInfo> StonesIn(const Visit& visit, int64_t index) {
  std::vector<ItemInfo> stones;
  for (const EquipInfo& piece : visit.player.bags->Equips)
    if (piece.index == index) stones = ToItems(StonesIn(visit.server.tables, piece));
  if (const ItemInfo ofPart = SoulStonesIn(visit, index); ofPart.count) stones.push_back(ofPart);
  return stones;
}

// Throws a Refusal if the item is locked or gone.
void CheckSale(const Visit& visit, int64_t index) {
  const auto isLocked = [=](const auto& each) { return each.index == index && each.isSuoding; };
  if (std::ranges::any_of(visit.player.bags->Equips, isLocked) ||
      std::ranges::any_of(visit.player.bags->MagicWeapons, isLocked))
    throw Refusal{RET_OTHER3_ISSUODING};
  visit.KindOf(index);  // refuses if the item is gone
}

// Sells items from the player's bags. He gets the stones back that were in his equipment.
void Sell(Visit& visit, const TosSellEquip& ask, TocSellEquip& reply) {
  for (const SellItemInfo& sold : ask.sellItems) CheckSale(visit, sold.index);  // all or none
  for (const SellItemInfo& sold : ask.sellItems) {
    const std::vector<ItemInfo> stones = StonesIn(visit, sold.index);
    const Inventory& kind = visit.TakeFrom(sold.index, sold.count);
    visit.Give(stones, /*areBound=*/true);
    const int64_t price = PaidFor(visit, kind, sold.count);
    reply.coin += price;
    visit.Gain(VQPROPTYPE_MONEY, price);
  }
}

void EnlargeBag(Visit& visit, const TosAddInventory&, TocAddInventory& reply) {
  ActorProps& props = *visit.player.props;
  if (props.InventoryNumMax >= BagRoom::most) throw Refusal{RET_INVENTORY_MAXLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, BagRoom::PriceAt(props.InventoryNumMax));
  props.InventoryNumMax += BagRoom::step;
  visit.PushProps({VQPROPTYPE_INVENTORYMAX});
  reply.diamond = props.Diamond;
}

// Returns what the player gets for taking items of this kind apart, as often as `times` says.
std::vector<ItemInfo> PartsOf(const Inventory& kind, int32_t times) {
  return ToItems(GetFenJieGain(kind, times).items);
}

// Takes items apart. Some kinds bring other items, some coins.
void TakeItemApart(Visit& visit, const TosItemFenJie& ask, TocItemFenJie& reply) {
  const Inventory& kind = visit.server.tables.inventory[ask.configID];
  const int64_t coins = GetFenJieGain(kind, 1).coin;
  const std::vector<ItemInfo> parts = PartsOf(kind, /*times=*/1);
  if (parts.empty() && coins == 0) throw Refusal{};  // such items can't be taken apart
  // This refuses if `times` is less than 1, or too much.
  ExchangeItems(visit, {.id = kind.id, .count = GetFenJieCost(kind)}, parts, ask.times);
  if (coins) visit.Gain(VQPROPTYPE_MONEY, coins * ask.times);
  reply.itemRewards = PartsOf(kind, ask.times);
}

void TakeGearApart(Visit& visit, const TosEquipOp& ask, TocEquipOp& reply) {
  reply.fenjieItems = TakeApart(visit, ask.index);
}

// Destroys a treasure (fabao) or a part of one. The player gets other items for it.
void TakeTreasureApart(Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
  std::vector<ItemInfo> parts = PartsOf(visit.KindOf(ask.index), /*times=*/1);
  if (parts.empty()) throw Refusal{RET_OTHER3_CANNOTFENJIE};
  // He gets back the soul stones in a part of a treasure. The client can't compute how many.
  if (const ItemInfo stones = SoulStonesIn(visit, ask.index); stones.count) {
    parts.push_back(stones);
    reply.values = {stones.id, stones.count};
  }
  visit.TakeFrom(ask.index);
  visit.Give(parts, /*areBound=*/true);  // because treasures can't be traded either
}

// Takes all this equipment apart, or nothing if a piece can't be taken apart.
void TakeManyApart(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP& reply) {
  const std::vector<int64_t> pieces = StillInBag(visit, ask.param64s);
  for (const int64_t index : pieces) CheckTakingApart(visit, index);
  for (const int64_t index : pieces)
    for (const ItemInfo& part : TakeApart(visit, index)) AddUp(reply.items, part);
}

}  // namespace

// Registers all that the server does about the items in the bags.
void AnswerItems(GameServer& server) {
  server.AtNewWeek([](Player& player) {
    // Here, bindFlag counts the pills that the player has taken this week.
    for (PackageItemInfo& pill : player.pills) pill.bindFlag = 0;
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(TocUpdateDanyanInfo{.items = visit.player.pills});
    // This says equipment of which qualities the player always wants to sell.
    visit.Push(visit.player.Of<TocEquipSellSet>());
  });

  server.On(Use);
  server.On(Sell);
  server.On([](Visit& visit, const TosEquipSellSet& ask, TocEquipSellSet& reply) {
    visit.player.Of<TocEquipSellSet>().setInfos = ask.setInfos;
    reply.setInfos = ask.setInfos;
  });
  server.On(EnlargeBag);
  server.On(TakeItemApart);
  server.On(&TosEquipOp::opType, VQEQUIPOPPTYPE_FENJIE, TakeGearApart);
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_FENJIE, TakeTreasureApart);
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_PEIJIANFENJIE, TakeTreasureApart);
  server.On(&TosCastleNpcOP::opType, PeopleOp::TakeApart, TakeManyApart);
}
