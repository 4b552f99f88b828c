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

// Equipment that the player has pawned and can buy back.
struct Pawned : wire::Message {
  std::vector<EquipInfo> pieces;
  static const wire::Schema schema;
};
MESSAGE(Pawned, REP(1, pieces));

ShopInfo& TimesOf(const Player& player, int32_t id) {
  return FindOrAdd(player.Of<ShopTimes>().offers, &ShopInfo::id, id);
}

// Takes a piece of equipment as the player's payment, but never one that he has improved. Without
// an `index`, takes the piece that is worth least.
EquipInfo TakePiece(Visit& visit, int32_t kind, int64_t index = 0) {
  const auto worth = [](const EquipInfo& piece) {
    return std::tuple(piece.strengthMax, piece.extraProIDs.size(), piece.holes);
  };
  const EquipInfo* cheapest = nullptr;
  for (const EquipInfo& piece : visit.player.bags->Equips) {
    const bool fits = piece.configID == kind && (!index || piece.index == index);
    if (fits && IsPlain(piece) && (!cheapest || worth(piece) < worth(*cheapest))) cheapest = &piece;
  }
  if (!cheapest) throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
  const EquipInfo taken = *cheapest;
  visit.TakeFrom(taken.index);
  return taken;
}

// Takes the items and the equipment that the player gives in exchange for an offer. The pawnshop
// keeps the equipment for him.
void TakeExchanged(Visit& visit, const ShopItemData& offer, int32_t count) {
  Price price;
  std::vector<int32_t> pieces;  // the kind of each piece of equipment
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
  std::vector<EquipInfo>& pawned = visit.player.Of<Pawned>().pieces;
  std::vector<EquipInfo>& bag = visit.player.bags->Equips;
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

// Returns the currency in which such an offer is paid, or 0 if it isn't one.
CmdPropType CurrencyFor(ShopSaleType type) {
  switch (type) {
    using enum ShopSaleType;
    case Coin:
      return VQPROPTYPE_MONEY;
    case Diamond:
      return VQPROPTYPE_DIAMOND;
    case Xiuwei:
      return VQPROPTYPE_XIUWEI;
    case WencaiZhi:
      return VQPROPTYPE_WENCAIVALUE;
    case JiyuanValue:
      return VQPROPTYPE_JIYUANVALUE;
    case Gongxian:
      return VQPROPTYPE_GONGXIAN;
    case ChongzhiJifen:
      return VQPROPTYPE_CHONGZHIJIFEN;
    case ShiDe:
      return VQPROPTYPE_SHIDE;
    case Zhanhun:
      return VQPROPTYPE_ZHANHUN;
    default:
      return {};
  }
}

// Returns the paired value with which such an offer is paid, or 0 if it isn't one.
int32_t PointsFor(ShopSaleType type) {
  switch (type) {
    case ShopSaleType::LeiTaiScore:
      return RingScore;
    case ShopSaleType::BuChangChongZhiJifen:
      return Feedback;
    case ShopSaleType::QiYuanDian:
      return Wonders;
    case ShopSaleType::WuJinLianYu:
      return Purgatory;
    default:
      return 0;
  }
}

void PayWithExp(Visit& visit, int64_t price) {
  CharTotalData& hero = visit.MainCharacter();
  if (hero.mainData->exp < price) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
  hero.mainData->exp -= price;
  visit.PushExp(hero);
}

void PayWithPoints(Visit& visit, int32_t pair, int64_t price) {
  if (visit.ValueOf(pair) < price) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
  visit.AddToValue(pair, -int32_t(price));
}

void PayWithLadderPoints(Visit& visit, int64_t price) {
  auto& ladder = visit.player.Of<TocSendArenaPlaerBaseInfo>();
  if (!ladder.info || ladder.info->fengshenPoint < price) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
  ladder.info->fengshenPoint -= int32_t(price);
  visit.Push(ladder);
}

void PayWithPointsOfOtherServer(Visit& visit, int64_t price) {
  int32_t& points = visit.player.props->ZhuanYiJiFen;
  if (points < price) throw Refusal{RET_OTHER6_NOTENOUGHZHUANYIJIFEN};
  points -= int32_t(price);
  visit.PushProps({VQPROPTYPE_ZHUANYIJIFEN});
}

// Takes the given percentage of the price. If it is a piece of equipment, `piece` is its index, or
// 0 for any.
void PayFor(Visit& visit, const ShopItemData& offer, int32_t count, int32_t percent,
            int64_t piece) {
  const int64_t price = int64_t{offer.price} * count * percent / 100;
  if (const CmdPropType currency = CurrencyFor(offer.saleType)) return visit.Pay(currency, price);
  if (const int32_t points = PointsFor(offer.saleType)) return PayWithPoints(visit, points, price);
  switch (offer.saleType) {
    using enum ShopSaleType;
    case Exp:
      return PayWithExp(visit, price);
    case FengShenDian:
      return PayWithLadderPoints(visit, price);
    case Renminbi:  // such offers cost real money, or points from another server
      return PayWithPointsOfOtherServer(visit, price);
    case XianJingSuiPian:
      return visit.Take(Goods::crystalShard, int32_t(price));
    case DuiHuan:  // the forge also takes smelting value (lianhua)
      if (visit.player.props->LianhuaValue < price) throw Refusal{RET_DAZAO_LIANHUAVALUENOTENOUGH};
      TakeExchanged(visit, offer, count);
      if (price > 0) visit.Pay(VQPROPTYPE_LIANHUAVALUE, price);
      return;
    case DianDang:
    case RandomProPool:
      return TakeExchanged(visit, offer, count);
    case YueBing: {
      // The player gets a pawned piece back for a more common one. Other offers of this type cost
      // an item that has the offer's id.
      const int32_t commonPiece = offer.value02;
      if (commonPiece > 0 && count == 1)
        TakePiece(visit, commonPiece, piece);
      else
        visit.Take(offer.id, count);
      return;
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

// Returns what the player gets. An offer without goods brings a random soul from the pawnshop for
// souls.
std::vector<ItemInfo> GoodsOf(Visit& visit, const ShopItemData& offer, int32_t count) {
  constexpr int32_t pawnshopForSouls = 102;
  const CsvManager& tables = visit.server.tables;
  std::vector<ItemInfo> goods;
  for (const auto& [id, each] : Counted(offer.inventoryIDs, offer.inventoryNums))
    goods.push_back({.id = id, .count = each * count});
  const ShopData* souls = tables.shopData.Find(pawnshopForSouls);
  if (offer.saleType != ShopSaleType::RandomProPool || !goods.empty() || !souls) return goods;
  const std::vector<int32_t>& offers = souls->shopItemArray;
  const int32_t drawn = offers[size_t(visit.server.dice.Draw(0, int(offers.size())))];
  return {{.id = tables.shopItemData[drawn].inventoryIDs.at(0), .count = count}};
}

// Throws a Refusal if the player may buy no more of this offer today, this month or at all.
void CheckLimit(const Player& player, const ShopItemData& offer, int32_t count) {
  const ShopInfo& bought = TimesOf(player, offer.id);
  const bool isTooMuch =
      (offer.type == ShopType::DayLimit && bought.everyDayCount + count > offer.dayTimes) ||
      (offer.type == ShopType::MonthLimit && bought.monCount + count > offer.monTimes) ||
      (offer.type == ShopType::ForeverLimit && bought.totalDayCount + count > offer.foreverTimes);
  if (isTooMuch) throw Refusal{RET_SHOP_SELFLIMIT};
}

// --- The travelling merchant ---

// The travelling merchant's offers. They change daily, but never while his page is open.
struct Merchant : wire::Message {
  std::vector<ShenMiShopItemInfo> listings;
  int32_t day{};
  static const wire::Schema schema;
};
MESSAGE(Merchant, REP(1, listings), OPT(2, day));

// Gives the travelling merchant new offers when a new day has begun.
void Restock(const CsvManager& tables, Player& player) {
  constexpr int32_t merchantsShop = 153;
  Merchant& merchant = player.Of<Merchant>();
  if (std::exchange(merchant.day, player.today) == player.today) return;
  std::vector<ShenMiShopItemInfo>& listings = merchant.listings;
  listings.clear();
  const ShopData* shop = tables.shopData.Find(merchantsShop);
  if (!shop) return;
  constexpr int32_t percents[] = {80, 65, 90, 50, 75, 85};  // of the usual prices
  const std::vector<int32_t>& offers = shop->shopItemArray;
  const size_t first = size_t(player.today) % offers.size();
  for (size_t i = 0; i < std::min(std::size(percents), offers.size()); ++i)
    listings.push_back({.index = int32_t(i) + 1,
                        .shopid = offers[(first + i) % offers.size()],
                        .discount = percents[i]});
}

void ShowMerchant(Visit& visit, const TosGetShenMiShopData&, TocGetShenMiShopData& reply) {
  Restock(visit.server.tables, visit.player);
  reply.items = visit.player.Of<Merchant>().listings;
  reply.shopRefreshTime = int32_t(visit.server.now());
}

// The player buys something from the travelling merchant, at a reduced price.
void BuyFromMerchant(Visit& visit, const TosShenMiShopBuy& ask, TocShenMiShopBuy&) {
  ShenMiShopItemInfo& listing =
      Find(visit.player.Of<Merchant>().listings, &ShenMiShopItemInfo::shopid, ask.shopItemid,
           RET_SHOP_CANNOTFIND);
  const ShopItemData& offer = visit.server.tables.shopItemData[ask.shopItemid];
  if (offer.type == ShopType::DayLimit && listing.buyTimes >= offer.dayTimes)
    throw Refusal{RET_SHOP_SELFLIMIT};
  Buy(visit, ask.shopItemid, /*count=*/1, /*piece=*/0, listing.discount);
  ++listing.buyTimes;
}

// --- The other shops ---

void BuyFromShop(Visit& visit, const TosShopBuy& ask, TocShopBuy& reply) {
  const ShopItemData* offer = visit.server.tables.shopItemData.Find(ask.id);
  if (!offer || offer->saleType == ShopSaleType::Renminbi) throw Refusal{RET_FAIL};
  const std::vector<ItemInfo> goods = Buy(visit, ask.id, ask.count, ask.itemIndex);
  if (offer->saleType == ShopSaleType::RandomProPool) reply.param = goods.at(0).id;
  CountToward(visit, Title::pedlar);
}

void BuyWithTransferredPoints(Visit& visit, const TosZhuanYiJiFenBuy& ask, TocZhuanYiJiFenBuy&) {
  Buy(visit, ask.id, ask.count);
}

// Turns spirit stones into coins. Each time costs more stones than the last, but brings more coins.
void MakeGold(Visit& visit, const TosCoinExchange&, TocCoinExchange& reply) {
  int32_t& timesToday = visit.player.props->CurrentdianjinNum;
  const int32_t level = visit.MainCharacter().mainData->lv;
  const int32_t stones = Alchemy::StonesAfter(timesToday);
  if (timesToday >= Alchemy::timesADay) throw Refusal{RET_COINEXCHANGE_TIMESLIMIT};
  if (level < Alchemy::firstLevel) throw Refusal{RET_COINEXCHANGE_LEVELLIMIT};
  const int32_t percent = 100 - GainsOf(visit.player).alchemy;  // a title can lower the price
  visit.Pay(VQPROPTYPE_DIAMOND, stones * percent / 100);
  const bool isLucky = visit.server.dice.CheckRate(1, 10);
  reply.baojiTimes = isLucky ? 2 : 1;
  reply.getCoin = int64_t(Alchemy::CoinsFor(stones, level)) * reply.baojiTimes;
  visit.Gain(VQPROPTYPE_MONEY, reply.getCoin);
  ++timesToday;
  CountToward(visit, Title::goldMaker);
  visit.PushProps({VQPROPTYPE_CURDIANJINNUM});
}

// Gives an advanced player some of each currency that shops take.
void StartShops(Player& player, Progress progress) {
  if (progress == Progress::Beginner) return;
  constexpr int32_t points = 2'000, smeltingValue = 5'000;
  ActorProps& props = *player.props;
  props.WencaiValue = props.Jiyuan = props.ZhanHun = props.ChongZhiJiFen = points;
  props.ShiDe = props.LeiJiShiDe = points;
  props.LianhuaValue = std::max<int32_t>(props.LianhuaValue, smeltingValue);
  for (const int32_t pair : {RingScore, Wonders, Purgatory}) player.SetValue(pair, points);
  if (progress != Progress::End) return;
  // As if he had bought these packs, so that he can claim the presents for them.
  TimesOf(player, packsOfLastYear[0]).totalDayCount = 1;
  TimesOf(player, packsOfLastYear[1]).totalDayCount = 1;
}

}  // namespace

// The player buys an offer `count` times, for `percent` of its price. If he pays with equipment,
// `piece` is its index, or 0 for any piece. Returns the goods.
std::vector<ItemInfo> Buy(Visit& visit, int32_t id, int32_t count, int64_t piece, int32_t percent) {
  const ShopItemData* offer = visit.server.tables.shopItemData.Find(id);
  if (!offer || count < 1 || count > mostBoughtAtOnce || !IsInTime(visit.server, id))
    throw Refusal{RET_FAIL};
  CheckLimit(visit.player, *offer, count);
  const std::vector<ItemInfo> goods = GoodsOf(visit, *offer, count);
  if (goods.empty()) throw Refusal{RET_FAIL};  // such an offer is sold for real money only
  // An offer with a relatedID gives back what the player has pawned for that other offer.
  const bool isBuyBack = offer->relatedID != 0;
  if (isBuyBack && TimesBought(visit.player, offer->relatedID) < count)
    throw Refusal{RET_SHOP_SELFLIMIT};
  PayFor(visit, *offer, count, percent, piece);
  if (isBuyBack) {
    ShopInfo& pawned = TimesOf(visit.player, offer->relatedID);
    pawned.totalDayCount -= count;
    visit.Push(TocUpdateShop{.shopItems = {pawned}});
  }
  visit.Give(isBuyBack ? HandBack(visit, goods) : goods, ComesBound(*offer));
  CountPurchase(visit, id, count);
  return goods;
}

int32_t TimesBought(const Player& player, int32_t offer) {
  return TimesOf(player, offer).totalDayCount;
}

// Counts a purchase, and returns how often the player had bought this offer before.
int32_t CountPurchase(Visit& visit, int32_t offer, int32_t count) {
  ShopInfo& times = TimesOf(visit.player, offer);
  const int32_t before = times.totalDayCount;
  for (int32_t ShopInfo::*counter :
       {&ShopInfo::everyDayCount, &ShopInfo::monCount, &ShopInfo::totalDayCount})
    times.*counter += count;
  visit.Push(TocUpdateShop{.shopItems = {times}});
  return before;
}

// Registers the handlers of requests about shops.
void AnswerShops(GameServer& server) {
  server.AtStart(StartShops);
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
  server.On(BuyFromShop);
  server.On(BuyWithTransferredPoints);
  server.On(ShowMerchant);
  server.On(BuyFromMerchant);
  server.On(MakeGold);
}
