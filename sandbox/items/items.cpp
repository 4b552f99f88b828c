#include <algorithm>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "player/decompose.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "rules/bag.h"
#include "rules/pills.h"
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

InfoType UseOf(const Inventory& kind) {
  return kind.infoTypes.empty() ? InfoType::None : kind.infoTypes[0];
}

// Returns the id of the table row with a chest's possible contents, or 0.
int32_t BoxOf(const Inventory& kind) {
  if (kind.dropBoxID || UseOf(kind) != InfoType::RandomNumTreature) return kind.dropBoxID;
  return kind.values.empty() ? 0 : kind.values[0];
}

void ProclaimFinds(Visit& visit, const Inventory& box, std::vector<ItemInfo> finds) {
  constexpr int32_t rare = 6;
  std::erase_if(finds, [&](const ItemInfo& find) {
    const Inventory* kind = visit.server.tables.inventory.Find(find.id);
    return !kind || kind->quality < rare;
  });
  if (!finds.empty())
    Proclaim(visit.server, Announcement::RareFind, {visit.player.props->ActorName, box.name},
             {finds[0]});
}

int32_t ArtOf(const Inventory& kind) {
  return UseOf(kind) == InfoType::XianDaoShu   ? Paired::xiandaoshu
         : UseOf(kind) == InfoType::FenShenShu ? Paired::fenshenshu
                                               : 0;
}

int32_t PairOf(InfoType use) {
  switch (use) {
    case InfoType::JiaoYiCard:
      return Paired::dealMoney;  // the money of the auction house
    case InfoType::JingLiCard:
      return Paired::JingLi;
    case InfoType::LeiTaiJiFenQuan:
      return Paired::LeiTaiLocalScore;
    case InfoType::QiYuanPointCard:
      return Paired::qiyuandian;
    case InfoType::LianYuJiFenCard:
      return Paired::wujinlianyuscore;
    default:
      return 0;
  }
}

bool IsFurniture(const Inventory& kind) {
  return UseOf(kind) == InfoType::JiaYuanZhuangShi;
}

// Returns whether the player already has this technique or furniture, which he gets only once.
bool HasForGood(const Visit& visit, const Inventory& kind) {
  return visit.Pair(ArtOf(kind)) ||
         std::ranges::count(visit.player.Of<TocUpdateJiaYuanInfo>().jiajuIDs, kind.id);
}

void KeepForGood(Visit& visit, const Inventory& kind) {
  if (const int32_t art = ArtOf(kind)) return visit.SetPair(art, 1);
  visit.player.Of<TocUpdateJiaYuanInfo>().jiajuIDs.push_back(kind.id);
  TellHome(visit, HomePart::Furniture);
}

// Returns whether using an item has an effect. If not, it stays in the bag.
bool CanUse(const Inventory& kind) {
  const InfoType use = UseOf(kind);
  const bool hasValue =
      use == InfoType::Exp || use == InfoType::Level || PairOf(use) || ValueOf(use);
  return BoxOf(kind) || use == InfoType::QiFuGuoShi || use == InfoType::JingjieXiuwei ||
         ArtOf(kind) || IsFurniture(kind) ||
         (!kind.values.empty() && kind.values[0] > 0 && hasValue);
}

// Returns whether the player can take these pills. Their number is limited in total and for each
// week.
bool MaySwallow(const Visit& visit, const Inventory& kind, int32_t count) {
  if (visit.player.props->JingjieLevel < kind.jingJieLv) return false;
  const DanYaoData* pill = visit.server.tables.danyaoData.Find(kind.values.at(0));
  const std::vector<PackageItemInfo>& pills = visit.player.pills;
  const auto record = std::ranges::find(pills, kind.id, &PackageItemInfo::configID);
  if (!pill) return true;
  const PillsLeft left(*pill, record == pills.end() ? nullptr : &*record);
  return count <= std::min(left.ever, left.thisWeek);
}

void Swallow(Visit& visit, int32_t id, int32_t count) {
  PackageItemInfo& record = FindOrAdd(visit.player.pills, &PackageItemInfo::configID, id);
  record.count += count;
  record.bindFlag += count;  // counts the pills of this week
  visit.Push(TocUpdateDanyanInfo{.items = {record}});
}

std::vector<ItemInfo> PartsOf(const Inventory& kind, int32_t times) {
  std::vector<ItemInfo> parts;
  for (const auto& [id, count] : GetFenJieGain(kind, times).items)
    parts.push_back({.id = id, .count = static_cast<int32_t>(count)});
  return parts;
}

void Learn(Visit& visit, int64_t exp) {
  CharTotalData& hero = visit.Character(1);
  hero.mainData->exp += exp;
  visit.PushExp(hero);
}

int64_t ExpOfLevel(const Visit& visit) {
  const CharTotalData& hero = visit.player.chars.at(0);
  const UpGradeData* level = visit.server.tables.upGradeData.Find(hero.mainData->lv);
  return level ? level->upExp : 0;
}

void Use(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem& reply) {
  const Inventory& kind = visit.KindOf(ask.index);
  const bool isForGood = ArtOf(kind) || IsFurniture(kind);
  if (!CanUse(kind) || (isForGood && HasForGood(visit, kind)) ||
      (UseOf(kind) == InfoType::QiFuGuoShi && !MaySwallow(visit, kind, ask.count)))
    throw Refusal{RET_FAIL};
  const bool isBound = IsBound(visit.player, ask.index);  // then its contents are bound, too
  visit.TakeFrom(ask.index, isForGood ? 1 : ask.count);
  if (isForGood) return KeepForGood(visit, kind);
  const InfoType use = UseOf(kind);
  const int32_t each = kind.values.empty() ? 0 : kind.values[0];
  const bool isByRealm = use == InfoType::JingjieXiuwei && each == 0;
  const int64_t amount =
      int64_t{isByRealm ? InsightAt(visit.player.props->JingjieLevel) : each} * ask.count;
  if (const CmdPropType value = ValueOf(use)) visit.Gain(value, amount);
  if (use == InfoType::QiFuGuoShi) {
    Swallow(visit, kind.id, ask.count);
    visit.PushStats(visit.Character(1));
  }
  if (const int32_t pair = PairOf(use)) visit.AddToPair(pair, int32_t(amount));
  if (use == InfoType::Level) Learn(visit, ExpOfLevel(visit) * amount);
  if (use == InfoType::Exp) Learn(visit, amount);
  if (const int32_t box = BoxOf(kind))
    for (int32_t i = 0; i < ask.count; ++i)
      for (const ItemInfo& item : Draw(visit.server.tables, visit.server.dice, box))
        AddUp(reply.itemRewards, item);
  visit.Give(reply.itemRewards, isBound);
  if (BoxOf(kind)) ProclaimFinds(visit, kind, reply.itemRewards);
}

// Returns the gems, souls and stones that the player gets back when he sells this equipment.
std::vector<ItemInfo> StonesIn(const Visit& visit, int64_t index) {
  std::vector<ItemInfo> stones;
  for (const EquipInfo& piece : visit.player.bags->Equips)
    if (piece.index == index)
      for (const auto& [id, count] : StonesIn(visit.server.tables, piece))
        stones.push_back({.id = id, .count = count});
  if (const ItemInfo ofPart = SoulStonesIn(visit, index); ofPart.count) stones.push_back(ofPart);
  return stones;
}

// Sells all items in the request, or none if one of them can't be sold.
void Sell(Visit& visit, const TosSellEquip& ask, TocSellEquip& reply) {
  for (const SellItemInfo& sold : ask.sellItems) {
    const auto isLocked = [&sold](const auto& piece) {
      return piece.index == sold.index && piece.isSuoding;
    };
    if (std::ranges::any_of(visit.player.bags->Equips, isLocked) ||
        std::ranges::any_of(visit.player.bags->MagicWeapons, isLocked))
      throw Refusal{RET_OTHER3_ISSUODING};
    visit.KindOf(sold.index);  // refuses the request if the item is gone
  }
  for (const SellItemInfo& sold : ask.sellItems) {
    const std::vector<ItemInfo> stones = StonesIn(visit, sold.index);
    const Inventory& kind = visit.TakeFrom(sold.index, sold.count);
    visit.Give(stones, true);
    const int64_t price = PaidFor(visit, kind, sold.count);
    reply.coin += price;
    visit.Gain(VQPROPTYPE_MONEY, price);
  }
}

void Enlarge(Visit& visit, const TosAddInventory&, TocAddInventory& reply) {
  ActorProps& props = *visit.player.props;
  const int32_t cost = BagRoom::PriceAt(props.InventoryNumMax);
  if (props.InventoryNumMax >= BagRoom::most) throw Refusal{RET_INVENTORY_MAXLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, cost);
  props.InventoryNumMax += BagRoom::step;
  visit.PushProps({VQPROPTYPE_INVENTORYMAX});
  reply.diamond = props.Diamond;
}

void TakeItemApart(Visit& visit, const TosItemFenJie& ask, TocItemFenJie& reply) {
  const Inventory& kind = visit.server.tables.inventory[ask.configID];
  const int64_t coins = GetFenJieGain(kind, 1).coin;
  const std::vector<ItemInfo> parts = PartsOf(kind, 1);
  if (parts.empty() && !coins) throw Refusal{};
  ExchangeItems(visit, {.id = kind.id, .count = GetFenJieCost(kind)}, parts, ask.times);
  if (coins) visit.Gain(VQPROPTYPE_MONEY, coins * ask.times);
  reply.itemRewards = PartsOf(kind, ask.times);
}

void TakeGearApart(Visit& visit, const TosEquipOp& ask, TocEquipOp& reply) {
  reply.fenjieItems = TakeApart(visit, ask.index);
}

void TakeTreasureApart(Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
  std::vector<ItemInfo> parts = PartsOf(visit.KindOf(ask.index), 1);
  if (parts.empty()) throw Refusal{RET_OTHER3_CANNOTFENJIE};
  // If this is a part of a treasure, the player gets back the soul stones with which he has
  // strengthened it. The reply contains their number, because the client can't compute it.
  if (const ItemInfo stones = SoulStonesIn(visit, ask.index); stones.count) {
    parts.push_back(stones);
    reply.values = {stones.id, stones.count};
  }
  visit.TakeFrom(ask.index);
  visit.Give(parts, true);  // treasures can't be traded
}

// Takes all this equipment apart, or nothing if a piece can't be taken apart.
void TakeManyApart(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP& reply) {
  const std::vector<int64_t> pieces = StillInBag(visit, ask.param64s);
  for (const int64_t index : pieces) CheckTakingApart(visit, index);
  for (const int64_t index : pieces)
    for (const ItemInfo& part : TakeApart(visit, index)) AddUp(reply.items, part);
}

}  // namespace

void AnswerItems(GameServer& server) {
  server.AtNewWeek([](Player& player) {
    for (PackageItemInfo& pill : player.pills) pill.bindFlag = 0;
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(TocUpdateDanyanInfo{.items = visit.player.pills});
    visit.Push(visit.player.Of<TocEquipSellSet>());
  });

  server.On(Use);
  server.On(Sell);
  server.On(Enlarge);
  server.On([](Visit& visit, const TosEquipSellSet& ask, TocEquipSellSet& reply) {
    reply.setInfos = visit.player.Of<TocEquipSellSet>().setInfos = ask.setInfos;
  });

  server.On(TakeItemApart);
  server.On(&TosEquipOp::opType, VQEQUIPOPPTYPE_FENJIE, TakeGearApart);
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_FENJIE, TakeTreasureApart);
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_PEIJIANFENJIE, TakeTreasureApart);
  server.On(&TosCastleNpcOP::opType, PeopleOp::TakeApart, TakeManyApart);
}
