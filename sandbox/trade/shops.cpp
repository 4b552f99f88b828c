#include "sandbox/trade/shops.h"

#include <algorithm>
#include <map>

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

// Takes the items and the equipment that the player gives in exchange for an offer, but no piece
// that he has locked or improved. The pawnshop keeps the equipment for him.
void TakeExchanged(Visit& visit, const ShopItemData& offer, int32_t count) {
  Price price;
  std::vector<int32_t> kindsOfPieces;  // the table row of each piece of equipment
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
    kindsOfPieces.insert(kindsOfPieces.end(), size_t(each * count), id);
  }
  Charge(visit, price);
  for (const int32_t kind : kindsOfPieces) {
    const EquipInfo piece = TakePiece(visit, kind);
    if (offer.saleType == ShopSaleType::DianDang) visit.player.Of<Pawned>().pieces.push_back(piece);
  }
}

// Puts the pawned equipment among `goods` into the player's bag again, and returns the other goods.
std::vector<ItemInfo> ReturnPieces(Visit& visit, std::vector<ItemInfo> goods) {
  std::vector<EquipInfo>& pawned = visit.player.Of<Pawned>().pieces;
  std::vector<EquipInfo>& bag = visit.player.bags->Equips;
  for (ItemInfo& item : goods)
    while (item.count > 0) {
      const auto piece = std::ranges::find(pawned, item.id, &EquipInfo::configID);
      if (piece == pawned.end()) break;
      bag.push_back(*piece);
      bag.back().bindFlag = Binding::Bound;  // as everything that comes from the pawnshop
      pawned.erase(piece);
      PushPieces(visit, bag, bag.size() - 1, &TocUpdatePackageMul::Equips);
      --item.count;
    }
  std::erase_if(goods, [](const ItemInfo& item) { return item.count < 1; });
  return goods;
}

// Gives the player back what he has pawned `count` times, with the offer `pawning`. Everything is
// bound now, because otherwise the pawnshop could turn bound items into tradable ones.
void GiveBackPawned(Visit& visit, int32_t pawning, int32_t count,
                    const std::vector<ItemInfo>& goods) {
  ShopInfo& pawned = TimesOf(visit.player, pawning);
  pawned.totalDayCount -= count;
  visit.Push(TocUpdateShop{.shopItems = {pawned}});
  visit.Give(ReturnPieces(visit, goods), /*areBound=*/true);
}

// Returns the currency for offers of this type, or 0 if they are paid in another way.
CmdPropType CurrencyFor(ShopSaleType type) {
  using enum ShopSaleType;
  static const std::map<ShopSaleType, CmdPropType> currencies{
      {Coin, VQPROPTYPE_MONEY},
      {Diamond, VQPROPTYPE_DIAMOND},
      {Xiuwei, VQPROPTYPE_XIUWEI},
      {WencaiZhi, VQPROPTYPE_WENCAIVALUE},
      {JiyuanValue, VQPROPTYPE_JIYUANVALUE},
      {Gongxian, VQPROPTYPE_GONGXIAN},
      {ChongzhiJifen, VQPROPTYPE_CHONGZHIJIFEN},
      {ShiDe, VQPROPTYPE_SHIDE},
      {Zhanhun, VQPROPTYPE_ZHANHUN},
  };
  const auto found = currencies.find(type);
  return found == currencies.end() ? CmdPropType{} : found->second;
}

// `type` says which points, such as Paired::LeiTaiLocalScore for those from fights in the ring.
void PayWithPoints(Visit& visit, int32_t type, int64_t price) {
  if (visit.ValueOf(type) < price) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
  visit.AddToValue(type, -int32_t(price));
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

// Such offers cost items and, at the forge, smelting value (lianhua).
void PayWithItems(Visit& visit, const ShopItemData& offer, int32_t count, int64_t smeltingValue) {
  if (visit.player.props->LianhuaValue < smeltingValue)
    throw Refusal{RET_DAZAO_LIANHUAVALUENOTENOUGH};
  TakeExchanged(visit, offer, count);
  if (smeltingValue > 0) visit.Pay(VQPROPTYPE_LIANHUAVALUE, smeltingValue);
}

// Takes the price of an offer of the type YueBing: mooncakes, which are items with the offer's id.
// But to buy back a pawned piece of equipment, the player gives a more common piece that he has
// chosen (`piece`). There are no mooncakes for equipment, so he can only buy back one at a time.
void PayWithPieceOrMooncakes(Visit& visit, const ShopItemData& offer, int32_t count,
                             int64_t piece) {
  const int32_t commonKind = offer.value02;  // 0 if the offer isn't for equipment
  const bool buysBackOnePiece = commonKind > 0 && count == 1;
  if (!buysBackOnePiece) return visit.Take(offer.id, count);
  TakePiece(visit, commonKind, piece);
}

// Takes `percent` of the price. `piece` is the equipment with which he may pay, or 0 for any piece.
void PayFor(Visit& visit, const ShopItemData& offer, int32_t count, int32_t percent,
            int64_t piece) {
  const int64_t price = int64_t{offer.price} * count * percent / 100;
  if (const CmdPropType currency = CurrencyFor(offer.saleType)) return visit.Pay(currency, price);
  switch (offer.saleType) {
    using enum ShopSaleType;
    case Exp:
      return visit.PayExp(price, RET_SHOP_NOTENOUGHSOURCE);
    case LeiTaiScore:
      return PayWithPoints(visit, Paired::LeiTaiLocalScore, price);
    case BuChangChongZhiJifen:
      return PayWithPoints(visit, Paired::shenmiJifen, price);
    case QiYuanDian:
      return PayWithPoints(visit, Paired::qiyuandian, price);
    case WuJinLianYu:
      return PayWithPoints(visit, Paired::wujinlianyuscore, price);
    case FengShenDian:
      return PayWithLadderPoints(visit, price);
    case Renminbi:  // such offers cost real money, or points from another server
      return PayWithPointsOfOtherServer(visit, price);
    case XianJingSuiPian:
      return visit.Take(Goods::crystalShard, int32_t(price));
    case DuiHuan:
      return PayWithItems(visit, offer, count, price);
    case DianDang:
    case RandomProPool:
      return TakeExchanged(visit, offer, count);
    case YueBing:
      return PayWithPieceOrMooncakes(visit, offer, count, piece);
    default:
      throw Refusal{RET_FAIL};
  }
}

// Goods that cost items are bound. Otherwise, players could turn bound items into tradable ones.
bool ComesBound(const ShopItemData& offer) {
  using enum ShopSaleType;
  return offer.saleType == DuiHuan || offer.saleType == DianDang ||
         offer.saleType == RandomProPool || offer.saleType == YueBing;
}

// Returns whether the offer is available now. Only the monthly exchange is open on certain dates.
bool IsInTime(const GameServer& server, int32_t offer) {
  const ShopData* shop = server.tables.shopData.Find(monthlyExchange);
  return !shop || !std::ranges::count(shop->shopItemArray, offer) || server.IsOn(monthlyExchange);
}

// The monthly exchange sells a random soul: one of those that the pawnshop for souls offers.
std::vector<ItemInfo> DrawSoul(Visit& visit, int32_t count) {
  constexpr int32_t pawnshopForSouls = 102;
  const CsvManager& tables = visit.server.tables;
  const ShopData* shop = tables.shopData.Find(pawnshopForSouls);
  if (!shop) return {};
  const std::vector<int32_t>& offers = shop->shopItemArray;
  const int32_t drawn = offers[size_t(visit.server.dice.Draw(0, int(offers.size())))];
  return {{.id = tables.shopItemData[drawn].inventoryIDs.at(0), .count = count}};
}

std::vector<ItemInfo> GoodsOf(Visit& visit, const ShopItemData& offer, int32_t count) {
  std::vector<ItemInfo> goods;
  for (const auto& [id, each] : Counted(offer.inventoryIDs, offer.inventoryNums))
    goods.push_back({.id = id, .count = each * count});
  const bool isRandomSoul = offer.saleType == ShopSaleType::RandomProPool && goods.empty();
  return isRandomSoul ? DrawSoul(visit, count) : goods;
}

void CheckLimit(const Player& player, const ShopItemData& offer, int32_t count) {
  const ShopInfo& bought = TimesOf(player, offer.id);
  const bool isTooMuch =
      (offer.type == ShopType::DayLimit && bought.everyDayCount + count > offer.dayTimes) ||
      (offer.type == ShopType::MonthLimit && bought.monCount + count > offer.monTimes) ||
      (offer.type == ShopType::ForeverLimit && bought.totalDayCount + count > offer.foreverTimes);
  if (isTooMuch) throw Refusal{RET_SHOP_SELFLIMIT};
}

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
  merchant.listings.clear();
  const ShopData* shop = tables.shopData.Find(merchantsShop);
  if (!shop || shop->shopItemArray.empty()) return;
  constexpr int32_t percents[] = {80, 65, 90, 50, 75, 85};  // of the usual prices
  const std::vector<int32_t>& offers = shop->shopItemArray;
  const size_t first = size_t(player.today) % offers.size();
  for (size_t i = 0; i < std::min(std::size(percents), offers.size()); ++i)
    merchant.listings.push_back({.index = int32_t(i) + 1,
                                 .shopid = offers[(first + i) % offers.size()],
                                 .discount = percents[i]});
}

void ShowMerchant(Visit& visit, const TosGetShenMiShopData&, TocGetShenMiShopData& reply) {
  Restock(visit.server.tables, visit.player);
  reply.items = visit.player.Of<Merchant>().listings;
  reply.shopRefreshTime = int32_t(visit.server.now());
}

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
  const bool isDoubled = visit.server.dice.CheckRate(1, 10);  // by luck, once in ten times
  reply.baojiTimes = isDoubled ? 2 : 1;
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
  props.LianhuaValue = std::max(props.LianhuaValue, smeltingValue);
  for (const int32_t currency :
       {Paired::LeiTaiLocalScore, Paired::qiyuandian, Paired::wujinlianyuscore})
    player.SetValue(currency, points);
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
  // If the player buys back what he has pawned, `relatedID` is the offer with which he did that.
  const bool isBuyBack = offer->relatedID != 0;
  if (isBuyBack && TimesBought(visit.player, offer->relatedID) < count)
    throw Refusal{RET_SHOP_SELFLIMIT};
  PayFor(visit, *offer, count, percent, piece);
  if (isBuyBack)
    GiveBackPawned(visit, offer->relatedID, count, goods);
  else
    visit.Give(goods, ComesBound(*offer));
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
  times.everyDayCount += count;
  times.monCount += count;
  times.totalDayCount += count;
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
