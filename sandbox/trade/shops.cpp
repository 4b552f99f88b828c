#include "sandbox/trade/shops.h"

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "config/shop.h"
#include "protocol/arts.h"
#include "protocol/describe.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/marriage.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "rules/alchemy.h"
#include "rules/goods.h"
#include "rules/oldpacks.h"
#include "rules/shops.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/items/bags.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  RingScore = Paired::LeiTaiLocalScore,
  Feedback = Paired::shenmiJifen,
  Wonders = Paired::qiyuandian,
  Purgatory = Paired::wujinlianyuscore
};

struct ShopTimes : wire::Message {
  std::vector<ShopInfo> offers;
  static const wire::Schema schema;
};
MESSAGE(ShopTimes, REP(2, offers));

struct Pawned : wire::Message {
  std::vector<EquipInfo> pieces;
  static const wire::Schema schema;
};
MESSAGE(Pawned, REP(1, pieces));

ShopInfo& TimesOf(const Player& player, int32_t id) {
  return FindOrAdd(player.Of<ShopTimes>().offers, &ShopInfo::id, id);
}

// Takes a piece of equipment as the player's payment, but never one that he has improved. Without
// an `index`, takes the piece with the lowest `worth`.
EquipInfo TakePiece(Visit& visit, int32_t kind, int64_t index = 0) {
  const EquipInfo* least = nullptr;
  const auto worth = [](const EquipInfo& piece) {
    return std::tuple(piece.strengthMax, piece.extraProIDs.size(), piece.holes);
  };
  for (const EquipInfo& piece : visit.player.bags->Equips)
    if (piece.configID == kind && IsPlain(piece) && (!index || piece.index == index) &&
        (!least || worth(piece) < worth(*least)))
      least = &piece;
  if (!least) throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
  const EquipInfo taken = *least;
  visit.TakeFrom(taken.index);
  return taken;
}

void TakeAll(Visit& visit, const ShopItemData& offer, int32_t count) {
  Price price;
  std::vector<int32_t> pieces;
  for (const auto& [id, each] : Counted(offer.duihuanIdArray, offer.duihuaNumArray)) {
    if (visit.server.tables.inventory[id].InventoryType != InventoryType::Equip) {
      price.items.push_back({.id = id, .count = each * count});
      continue;
    }
    const auto isOffered = [id = id](const EquipInfo& piece) {
      return piece.configID == id && IsPlain(piece);
    };
    if (std::ranges::count_if(visit.player.bags->Equips, isOffered) < each * count)
      throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
    pieces.insert(pieces.end(), size_t(each * count), id);
  }
  Charge(visit, price);
  for (const int32_t kind : pieces) {
    const EquipInfo piece = TakePiece(visit, kind);
    if (offer.saleType == ShopSaleType::DianDang) visit.player.Of<Pawned>().pieces.push_back(piece);
  }
}

// The player buys back `goods` that he has pawned. Puts the same pieces of equipment into his bag
// again, and returns the rest of `goods`.
std::vector<ItemInfo> HandBack(Visit& visit, std::vector<ItemInfo> goods) {
  std::vector<EquipInfo>&pawned = visit.player.Of<Pawned>().pieces,
  &bag = visit.player.bags->Equips;
  for (ItemInfo& item : goods)
    while (item.count > 0) {
      const auto piece = std::ranges::find(pawned, item.id, &EquipInfo::configID);
      if (piece == pawned.end()) break;
      bag.push_back(*piece);
      bag.back().bindFlag = Binding::Bound;
      pawned.erase(piece);
      PushPieces(visit, bag, bag.size() - 1, &TocUpdatePackageMul::Equips);
      --item.count;
    }
  std::erase_if(goods, [](const ItemInfo& item) { return item.count < 1; });
  return goods;
}

void PayPair(Visit& visit, int32_t pair, int64_t price) {
  if (visit.Pair(pair) < price) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
  visit.SetPair(pair, visit.Pair(pair) - int32_t(price));
}

void PayFor(Visit& visit, const ShopItemData& offer, int32_t count, int32_t percent,
            int64_t piece) {
  const int64_t price = int64_t{offer.price} * count * percent / 100;
  const auto pay = [&](CmdPropType money) { visit.Pay(money, price); };
  switch (offer.saleType) {
    using enum ShopSaleType;
    case Coin:
      return visit.Pay(VQPROPTYPE_MONEY, price);
    case Diamond:
      return visit.Pay(VQPROPTYPE_DIAMOND, price);
    case Exp: {
      CharTotalData& hero = visit.Character(1);
      if (hero.mainData->exp < price) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
      hero.mainData->exp -= price;
      return visit.PushExp(hero);
    }
    case Xiuwei:
      return pay(VQPROPTYPE_XIUWEI);
    case WencaiZhi:
      return pay(VQPROPTYPE_WENCAIVALUE);
    case JiyuanValue:
      return pay(VQPROPTYPE_JIYUANVALUE);
    case Gongxian:
      return pay(VQPROPTYPE_GONGXIAN);
    case ChongzhiJifen:
      return pay(VQPROPTYPE_CHONGZHIJIFEN);
    case ShiDe:
      return pay(VQPROPTYPE_SHIDE);
    case Zhanhun:
      return pay(VQPROPTYPE_ZHANHUN);
    case LeiTaiScore:
      return PayPair(visit, RingScore, price);
    case BuChangChongZhiJifen:
      return PayPair(visit, Feedback, price);
    case QiYuanDian:
      return PayPair(visit, Wonders, price);
    case WuJinLianYu:
      return PayPair(visit, Purgatory, price);
    case FengShenDian: {
      auto& ladder = visit.player.Of<TocSendArenaPlaerBaseInfo>();
      if (!ladder.info || ladder.info->fengshenPoint < price)
        throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
      ladder.info->fengshenPoint -= int32_t(price);
      return visit.Push(ladder);
    }
    case XianJingSuiPian:
      return visit.Take(Goods::crystalShard, int32_t(price));
    case DuiHuan:  // the forge also takes smelting value (lianhua)
      if (visit.player.props->LianhuaValue < price) throw Refusal{RET_DAZAO_LIANHUAVALUENOTENOUGH};
      TakeAll(visit, offer, count);
      if (price > 0) pay(VQPROPTYPE_LIANHUAVALUE);
      return;
    case DianDang:
    case RandomProPool:
      return TakeAll(visit, offer, count);
    case YueBing:
      if (offer.value02 > 0 && count == 1) return void(TakePiece(visit, offer.value02, piece));
      return visit.Take(offer.id, count);
    case Renminbi: {  // paid with points from another server
      int32_t& points = visit.player.props->ZhuanYiJiFen;
      if (points < price) throw Refusal{RET_OTHER6_NOTENOUGHZHUANYIJIFEN};
      points -= int32_t(price);
      return visit.PushProps({VQPROPTYPE_ZHUANYIJIFEN});
    }
    default:
      throw Refusal{RET_FAIL};
  }
}

// Returns whether the bought items are bound, which means that they can't be traded. This is so for
// offers that are paid with items, because otherwise players could turn bound items into tradable
// ones.
bool ComesBound(const ShopItemData& offer) {
  using enum ShopSaleType;
  return offer.relatedID || offer.saleType == DuiHuan || offer.saleType == DianDang ||
         offer.saleType == RandomProPool || offer.saleType == YueBing;
}

// Returns whether the offer is available now. Only the monthly exchange is limited to certain
// dates.
bool IsInTime(const GameServer& server, int32_t offer) {
  const ShopData* shop = server.tables.shopData.Find(monthlyExchange);
  return !shop || !std::ranges::count(shop->shopItemArray, offer) || server.IsOn(monthlyExchange);
}

std::vector<ItemInfo> GoodsOf(Visit& visit, const ShopItemData& offer, int32_t count) {
  std::vector<ItemInfo> goods;
  for (const auto& [id, each] : Counted(offer.inventoryIDs, offer.inventoryNums))
    goods.push_back({.id = id, .count = each * count});
  const ShopData* souls = visit.server.tables.shopData.Find(102);
  if (offer.saleType == ShopSaleType::RandomProPool && goods.empty() && souls) {
    const auto& some = souls->shopItemArray;
    const int32_t chosen = some[size_t(visit.server.dice.Draw(0, int(some.size())))];
    goods.push_back(
        {.id = visit.server.tables.shopItemData[chosen].inventoryIDs.at(0), .count = count});
  }
  return goods;
}

// --- The travelling merchant ---

// The travelling merchant's offers. They change daily, but never while his page is open.
struct Merchant : wire::Message {
  std::vector<ShenMiShopItemInfo> listings;
  int32_t day{};
  static const wire::Schema schema;
};
MESSAGE(Merchant, REP(1, listings), OPT(2, day));

void Restock(const CsvManager& tables, Player& player) {
  Merchant& merchant = player.Of<Merchant>();
  if (std::exchange(merchant.day, player.today) == player.today) return;
  std::vector<ShenMiShopItemInfo>& listings = merchant.listings;
  listings.clear();
  const ShopData* shop = tables.shopData.Find(153);
  if (!shop) return;
  constexpr int32_t discounts[] = {80, 65, 90, 50, 75, 85};
  const size_t first = size_t(player.today) % shop->shopItemArray.size();
  for (size_t i = 0; i < std::min(std::size(discounts), shop->shopItemArray.size()); ++i)
    listings.push_back({.index = int32_t(i) + 1,
                        .shopid = shop->shopItemArray[(first + i) % shop->shopItemArray.size()],
                        .discount = discounts[i]});
}

}  // namespace

std::vector<ItemInfo> Buy(Visit& visit, int32_t id, int32_t count, int64_t piece, int32_t percent) {
  const ShopItemData* offer = visit.server.tables.shopItemData.Find(id);
  if (!offer || count < 1 || count > mostBoughtAtOnce || !IsInTime(visit.server, id))
    throw Refusal{RET_FAIL};
  const ShopInfo& times = TimesOf(visit.player, id);
  const auto fits = [&](int32_t bought, int32_t limit) {
    if (bought + count > limit) throw Refusal{RET_SHOP_SELFLIMIT};
  };
  if (offer->type == ShopType::DayLimit) fits(times.everyDayCount, offer->dayTimes);
  if (offer->type == ShopType::MonthLimit) fits(times.monCount, offer->monTimes);
  if (offer->type == ShopType::ForeverLimit) fits(times.totalDayCount, offer->foreverTimes);
  const std::vector<ItemInfo> goods = GoodsOf(visit, *offer, count);
  if (goods.empty()) throw Refusal{RET_FAIL};  // such an offer is sold for real money only
  if (offer->relatedID) {                      // he can buy back only what he has pawned
    ShopInfo& pawned = TimesOf(visit.player, offer->relatedID);
    if (pawned.totalDayCount < count) throw Refusal{RET_SHOP_SELFLIMIT};
    PayFor(visit, *offer, count, percent, piece);
    pawned.totalDayCount -= count;
    visit.Push(TocUpdateShop{.shopItems = {pawned}});
  } else {
    PayFor(visit, *offer, count, percent, piece);
  }
  visit.Give(offer->relatedID ? HandBack(visit, goods) : goods, ComesBound(*offer));
  CountPurchase(visit, id, count);
  return goods;
}

int32_t TimesBought(const Player& player, int32_t offer) {
  return TimesOf(player, offer).totalDayCount;
}

int32_t CountPurchase(Visit& visit, int32_t offer, int32_t count) {
  ShopInfo& times = TimesOf(visit.player, offer);
  const int32_t before = times.totalDayCount;
  for (int32_t ShopInfo::*counter :
       {&ShopInfo::everyDayCount, &ShopInfo::monCount, &ShopInfo::totalDayCount})
    times.*counter += count;
  visit.Push(TocUpdateShop{.shopItems = {times}});
  return before;
}

void AnswerShops(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([](Player& player, Progress progress) {
    if (progress == Progress::Beginner) return;
    ActorProps& props = *player.props;
    props.WencaiValue = props.Jiyuan = props.ZhanHun = props.ChongZhiJiFen = props.ShiDe = 2'000;
    props.LeiJiShiDe = props.ShiDe;
    props.LianhuaValue = std::max<int32_t>(props.LianhuaValue, 5'000);
    for (const int32_t pair : {RingScore, Wonders, Purgatory}) player.SetPair(pair, 2'000);
    if (progress != Progress::End) return;
    for (const int32_t pack : {packsOfLastYear[0], packsOfLastYear[1]})
      TimesOf(player, pack).totalDayCount = 1;
  });
  server.AtNewDay([](Player& player) {
    for (ShopInfo& offer : player.Of<ShopTimes>().offers) offer.everyDayCount = 0;
    player.props->CurrentdianjinNum = 0;
  });
  server.AtNewMonth([](Player& player) {
    for (ShopInfo& offer : player.Of<ShopTimes>().offers) offer.monCount = 0;
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(TocUpdateShop{.shopItems = visit.player.Of<ShopTimes>().offers});
    visit.PushProps({VQPROPTYPE_WENCAIVALUE, VQPROPTYPE_JIYUANVALUE, VQPROPTYPE_ZHANHUN,
                     VQPROPTYPE_CHONGZHIJIFEN, VQPROPTYPE_SHIDE, VQPROPTYPE_LIANHUAVALUE,
                     VQPROPTYPE_CURDIANJINNUM});
  });

  server.On([&tables](Visit& visit, const TosShopBuy& ask, TocShopBuy& reply) {
    const ShopItemData* offer = tables.shopItemData.Find(ask.id);
    if (!offer || offer->saleType == ShopSaleType::Renminbi) throw Refusal{RET_FAIL};
    const std::vector<ItemInfo> goods = Buy(visit, ask.id, ask.count, ask.itemIndex);
    if (offer->saleType == ShopSaleType::RandomProPool) reply.param = goods.at(0).id;
    CountToward(visit, Title::pedlar);
  });
  server.On([](Visit& visit, const TosZhuanYiJiFenBuy& ask, TocZhuanYiJiFenBuy&) {
    Buy(visit, ask.id, ask.count);
  });
  server.On([&tables](Visit& visit, const TosGetShenMiShopData&, TocGetShenMiShopData& reply) {
    Restock(tables, visit.player);
    reply.items = visit.player.Of<Merchant>().listings;
    reply.shopRefreshTime = int32_t(visit.server.now());
  });
  server.On([&tables](Visit& visit, const TosShenMiShopBuy& ask, TocShenMiShopBuy&) {
    ShenMiShopItemInfo& listing =
        Find(visit.player.Of<Merchant>().listings, &ShenMiShopItemInfo::shopid, ask.shopItemid,
             RET_SHOP_CANNOTFIND);
    const ShopItemData& offer = tables.shopItemData[ask.shopItemid];
    if (offer.type == ShopType::DayLimit && listing.buyTimes >= offer.dayTimes)
      throw Refusal{RET_SHOP_SELFLIMIT};
    Buy(visit, ask.shopItemid, 1, 0, listing.discount);
    ++listing.buyTimes;
  });

  server.On([](Visit& visit, const TosCoinExchange&, TocCoinExchange& reply) {
    ActorProps& props = *visit.player.props;
    const int32_t level = visit.Character(1).mainData->lv;
    const int32_t worth = Alchemy::StonesAfter(props.CurrentdianjinNum);
    if (props.CurrentdianjinNum >= Alchemy::timesADay) throw Refusal{RET_COINEXCHANGE_TIMESLIMIT};
    if (level < Alchemy::firstLevel) throw Refusal{RET_COINEXCHANGE_LEVELLIMIT};
    visit.Pay(VQPROPTYPE_DIAMOND, worth * (100 - GainsOf(visit.player).alchemy) / 100);
    reply.baojiTimes = visit.server.dice.Draw(0, 10) == 0 ? 2 : 1;
    reply.getCoin = int64_t(Alchemy::CoinsFor(worth, level)) * reply.baojiTimes;
    visit.Gain(VQPROPTYPE_MONEY, reply.getCoin);
    ++props.CurrentdianjinNum;
    CountToward(visit, Title::goldMaker);
    visit.PushProps({VQPROPTYPE_CURDIANJINNUM});
  });
}
