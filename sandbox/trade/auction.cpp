#include "rules/auction.h"

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/shop.h"
#include "protocol/castle.h"
#include "protocol/describe.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "rules/days.h"
#include "rules/gems.h"
#include "rules/merging.h"
#include "sandbox/GameServer.h"
#include "sandbox/newpieces.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t auctionMoney = Paired::dealMoney;  // the currency of the auction house

struct Stall : wire::Message {
  std::vector<PaiMaiItemInfo> own;   // what the player sells
  std::vector<PaiMaiItemInfo> seen;  // what others have offered him on the day `day`
  std::vector<int64_t> boughtToday;  // the indexes of what he has bought
  std::vector<ItemInfo> soldToday;   // what others have bought from him
  int32_t day{};
  static const wire::Schema schema;
};
MESSAGE(Stall, REP(1, own), REP(2, seen), REP(3, boughtToday), REP(4, soldToday), OPT(5, day));

// Returns how many such items are merged into a better one, or 0 if they can't be merged.
int32_t MergedFrom(const Inventory& kind) {
  constexpr int32_t soulsPerMerge = 3;
  if (kind.InventoryType == InventoryType::Jewel) return Gems::perMerge;
  if (kind.InventoryType == InventoryType::LingPo) return soulsPerMerge;
  return kind.InventoryType == InventoryType::Haorenka ? MergingOf(kind).count : 0;
}

int32_t WorthOf(const CsvManager& tables, const DropBox& box);
int32_t WorthOf(const CsvManager& tables, const Inventory& kind);

// Returns the lowest price of an item in spirit stones, or 0 if no shop sells it for these.
int32_t ShopPrice(const CsvManager& tables, int32_t item) {
  int32_t least = 0;
  for (const auto [id, offer] : tables.shopItemData) {
    const bool isBuyBack = offer->relatedID != 0;  // only for those who have pawned the item
    if (isBuyBack || offer->saleType != ShopSaleType::Diamond ||
        offer->inventoryIDs != std::vector{item})
      continue;
    const int32_t price = offer->price / std::max(offer->inventoryNums.at(0), 1);
    least = least ? std::min(least, price) : price;
  }
  return least;
}

// Returns the worth of the items that a shop takes in exchange for `item`, or 0 if no shop does so.
int32_t ExchangePrice(const CsvManager& tables, int32_t item) {
  for (const auto [id, offer] : tables.shopItemData) {
    if (offer->saleType != ShopSaleType::DuiHuan || offer->inventoryIDs != std::vector{item})
      continue;
    int32_t price = 0;
    for (const auto& [material, count] : Counted(offer->duihuanIdArray, offer->duihuaNumArray))
      price += count * WorthOf(tables, tables.inventory[material]);
    return price;
  }
  return 0;
}

constexpr int32_t leastWorth = 10;  // of any item, in spirit stones
int32_t RarityOf(const Inventory& kind) {
  return kind.quality * kind.quality;
}

// Equipment that no shop offers is worth more the rarer it is and the higher its level.
int32_t WorthOfGear(const CsvManager& tables, const Inventory& kind) {
  constexpr int32_t lowestLevel = 5;
  const int32_t price = ExchangePrice(tables, kind.id);
  return price ? price : leastWorth + RarityOf(kind) * std::max(kind.lv, lowestLevel) / 10;
}

// An item that is merged from three others is worth three times as much as each of them.
int32_t WorthOfMerged(const Inventory& kind, int32_t parts) {
  constexpr int32_t worthOfFirstLevel = 30, highestLevel = 10;
  int32_t worth = worthOfFirstLevel;
  for (int32_t level = 1; level < std::min(kind.lv, highestLevel); ++level) worth *= parts;
  return worth;
}

// Returns what an item is worth in spirit stones, and also in the currency of the auction house.
int32_t WorthOf(const CsvManager& tables, const Inventory& kind) {
  if (const DropBox* box = tables.dropbox.Find(kind.dropBoxID)) return WorthOf(tables, *box);
  if (const ItemAutoUseData* purse = tables.itemAutoUseData.Find(kind.id);
      purse && purse->infoTypes.at(0) == InfoType::Diamond)
    return purse->values.at(0);
  if (kind.InventoryType == InventoryType::Equip) return WorthOfGear(tables, kind);
  if (const int32_t parts = MergedFrom(kind)) return WorthOfMerged(kind, parts);
  if (const int32_t price = ShopPrice(tables, kind.id)) return std::max(price, leastWorth);
  constexpr int32_t worthPerRarity = 5;  // of items that no shop sells
  return leastWorth + worthPerRarity * RarityOf(kind);
}

// Returns what the contents of a chest are worth on average.
int32_t WorthOf(const CsvManager& tables, const DropBox& box) {
  constexpr double always = 10'000;
  double worth = 0;
  for (size_t i = 0; i < box.itemInfoArray.size(); ++i) {
    const DropGoodGroup* group = tables.dropGoodGroup.Find(box.itemInfoArray[i]);
    if (!group || group->totalWeight < 1) continue;
    int32_t sumBefore = 0;  // the table's weights are sums, each includes those before it
    for (size_t j = 0; j < group->itemInfoArray_id.size(); ++j) {
      const int32_t sum = group->itemInfoArray_weight[j];
      const double chance = double(sum - sumBefore) / group->totalWeight;
      sumBefore = sum;
      worth += chance * box.uutputParamArray[i] / always * group->itemInfoArray_num[j] *
               WorthOf(tables, tables.inventory[group->itemInfoArray_id[j]]);
    }
  }
  return int32_t(worth);
}

// What computer-controlled players ask for an item, in percent of its worth.
constexpr int32_t usualPercent = 110, mostPercent = 140;
int32_t PercentAsked(const Inventory& kind) {
  // They also pay this price. If it were higher for sealed gear, players would get rich by forging.
  if (kind.specialFlag == sealedGear) return usualPercent;
  return MergedFrom(kind) ? 120 : mostPercent - kind.id % 4 * 10;
}

bool IsForged(const CsvManager& tables, int32_t kind) {
  for (const auto [id, recipe] : tables.peifangdata)
    if (recipe->resultIDs == kind) return true;
  return false;
}

constexpr int32_t hour = 3600;
constexpr const char* sellers[] = {"素问", "玄机子", "洛水", "青衣剑客", "白石道人", "半盏灯"};

// Creates equipment that a computer-controlled player sells in the auction house.
EquipInfo PieceOf(Visit& visit, const Inventory& kind, int32_t seller) {
  constexpr int32_t smith = 4;  // he sells the equipment that players can forge
  const CsvManager& tables = visit.server.tables;
  EquipInfo piece = MakeEquip(tables, visit.player, kind);
  piece.bindFlag = Binding::Unbound;
  // Some sellers break the seals, because players can look for sealed or for unsealed equipment.
  const bool breaksSeals = seller % 2 != 0;
  if (piece.fengYinFlag == Seal::Closed && breaksSeals) piece.fengYinFlag = Seal::Broken;
  if (seller == smith && IsForged(tables, kind.id)) {
    GiveEffect(tables, visit.server.dice, piece);
    piece.maker = sellers[smith];
  }
  return piece;
}

// Makes up how a computer-controlled player offers this item today. Seller, time and amount depend
// on the item's id, so that they differ between items, but stay the same all day.
PaiMaiItemInfo NewListing(Visit& visit, const Inventory& kind, int64_t index) {
  constexpr int32_t longestTerm = std::size(AuctionHouse::hoursOf), firstSeller = 900'000;
  const int32_t today = visit.player.today;
  const int32_t seller = (kind.id + today) % int32_t(std::size(sellers));
  const int32_t hoursBeforeDawn = kind.id % 11 + 1;
  const bool isPiece = kind.InventoryType == InventoryType::Equip;
  PaiMaiItemInfo listing{.index = index,
                         .cfgID = kind.id,
                         .count = isPiece ? 1 : 1 + kind.id % 3,
                         .name = kind.name,
                         .putOnTime = int32_t(DawnOf(today)) - hoursBeforeDawn * hour,
                         .putOnType = longestTerm,
                         .ownerID = firstSeller + seller,
                         .ownerName = sellers[seller],
                         .subType = kind.tradeSubType,
                         .rootType = kind.tradeRootType};
  const int64_t worth = WorthOf(visit.server.tables, kind);
  listing.price = int32_t(worth * listing.count * PercentAsked(kind) / 100);
  if (isPiece) listing.equipInfo = PieceOf(visit, kind, seller);
  return listing;
}

// Returns what others sell today, except what the player has bought. Offers in `seen` don't change.
std::vector<PaiMaiItemInfo> GoodsOf(Visit& visit, int32_t subType, int32_t rootType) {
  const Stall& stall = visit.player.Of<Stall>();
  std::vector<PaiMaiItemInfo> goods;
  for (const auto [id, kind] : visit.server.tables.inventory) {
    if (!kind->bTrade || kind->tradeSubType != subType || kind->tradeRootType != rootType) continue;
    // The index contains the day, so each item is offered again on the next day.
    const int64_t index = int64_t{visit.player.today} << 32 | id;
    if (std::ranges::count(stall.boughtToday, index)) continue;
    const auto seen = std::ranges::find(stall.seen, index, &PaiMaiItemInfo::index);
    goods.push_back(seen == stall.seen.end() ? NewListing(visit, *kind, index) : *seen);
  }
  return goods;
}

// Returns after how many seconds somebody buys an item whose price is `percent` of its worth.
int64_t SecondsUntilSold(int64_t percent) {
  constexpr int32_t longest = std::ranges::max(AuctionHouse::hoursOf) * hour;
  constexpr int32_t secondsPerPercent = longest / (mostPercent - usualPercent);
  return std::max((percent - usualPercent) * secondsPerPercent, int64_t{60});
}

// Lets computer-controlled players buy what the player offers. They pay at most the price at which
// they sell the same item, so that nobody can buy from them and sell back at a profit.
void SellSome(const GameServer& server, const Player& player) {
  const int32_t now = int32_t(server.now());
  const CsvManager& tables = server.tables;
  for (PaiMaiItemInfo& listing : player.Of<Stall>().own) {
    const Inventory& kind = tables.inventory[listing.cfgID];
    const int64_t worth = std::max(int64_t{1}, int64_t{listing.count} * WorthOf(tables, kind));
    const int64_t percent = (int64_t{listing.price} * 100 + worth - 1) / worth;  // rounded up
    const int64_t wait = SecondsUntilSold(percent);
    const bool isSold = listing.dealTime > 0;
    const bool isTooDear = percent > PercentAsked(kind);
    const bool expiresFirst = AuctionHouse::hoursOf[listing.putOnType - 1] * hour < wait;
    if (isSold || isTooDear || expiresFirst || now - listing.putOnTime < wait) continue;
    listing.dealTime = now;
    AddUp(player.Of<Stall>().soldToday, {.id = listing.cfgID, .count = listing.count});
  }
}

// Returns whether computer-controlled players would buy these items: at most ten of a kind a day.
bool AreWanted(const Visit& visit, int32_t kind, int32_t count) {
  constexpr int32_t mostADay = 10;
  const Stall& stall = visit.player.Of<Stall>();
  int32_t total = std::min(count, mostADay + 1);  // so that the sum can't overflow
  for (const ItemInfo& sold : stall.soldToday)
    if (sold.id == kind) total += sold.count;
  for (const PaiMaiItemInfo& listing : stall.own)
    if (listing.cfgID == kind && !listing.dealTime) total += listing.count;
  return total <= mostADay;
}

// What the player owns in one place of his bags.
struct Owned {
  int32_t count = 0, bindFlag = Binding::Bound;
  const EquipInfo* piece = nullptr;  // only for equipment
};

// Returns the item or the piece of equipment with this index in the player's bags.
Owned OwnedAt(const Player& player, int64_t index) {
  const TocPackageAll& bags = *player.bags;
  for (const auto* bag : {&bags.Items, &bags.BaoShis, &bags.skillBooks})
    for (const PackageItemInfo& stack : *bag)
      if (stack.index == index) return {.count = stack.count, .bindFlag = stack.bindFlag};
  for (const EquipInfo& piece : bags.Equips)
    if (piece.index == index) return {.count = 1, .bindFlag = piece.bindFlag, .piece = &piece};
  return {};
}

// Refuses if the player can't offer this item for sale.
void CheckOffer(const Visit& visit, const TosDengJiShouItem& ask, const Inventory& kind,
                const Owned& owned) {
  // `putonType` is the number of the term for which the item stays on offer, from 1.
  const bool isTerm = ask.putonType >= 1 && ask.putonType <= std::ssize(AuctionHouse::hoursOf);
  const bool hasRoom = std::ssize(visit.player.Of<Stall>().own) < AuctionHouse::mostListings;
  if (!kind.bTrade || ask.count < 1 || ask.price < 1 || !isTerm || !hasRoom)
    throw Refusal{RET_FAIL};
  if (owned.piece && owned.piece->isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  if (owned.bindFlag != Binding::Unbound) throw Refusal{RET_FAIL};
  if (owned.count < ask.count) throw Refusal{RET_ITEM_NOTENOUGH};
  constexpr int32_t noMoreBuyersToday = 1653;  // an error code, whose text the client shows
  if (!AreWanted(visit, kind.id, ask.count)) throw Refusal{noMoreBuyersToday};
}

// Puts items of the player up for sale. He pays a fee, which depends on the price of a single item.
void PutUp(Visit& visit, const TosDengJiShouItem& ask, TocDengJiShouItem&) {
  const Inventory& kind = visit.KindOf(ask.itemIndex);
  const Owned owned = OwnedAt(visit.player, ask.itemIndex);
  CheckOffer(visit, ask, kind, owned);
  PaiMaiItemInfo listing{.index = ++visit.player.lastItem,
                         .cfgID = kind.id,
                         .count = ask.count,
                         .name = kind.name,
                         .putOnTime = int32_t(visit.server.now()),
                         .putOnType = ask.putonType,
                         .price = ask.price,
                         .ownerID = visit.player.role->ActorID,
                         .ownerName = visit.player.props->ActorName,
                         .subType = kind.tradeSubType,
                         .rootType = kind.tradeRootType};
  if (owned.piece) listing.equipInfo = *owned.piece;
  const int32_t priceOfOne = ask.price / ask.count;
  visit.Pay(VQPROPTYPE_DIAMOND, AuctionHouse::FeeFor(priceOfOne, ask.putonType));
  visit.TakeFrom(ask.itemIndex, ask.count);
  visit.player.Of<Stall>().own.push_back(std::move(listing));
}

// Gives the player an offered item. `Give` would create new equipment, without its improvements.
void GiveOver(Visit& visit, const PaiMaiItemInfo& listing) {
  if (!listing.equipInfo) return visit.Give({{.id = listing.cfgID, .count = listing.count}});
  EquipInfo piece = *listing.equipInfo;
  piece.count = 1;
  piece.bindFlag = Binding::Unbound;
  visit.player.bags->Equips.push_back(piece);
  visit.Push(TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .Equips = {piece}});
}

// Removes one of the player's offers. Refuses if the item is sold but shouldn't be, or the reverse.
PaiMaiItemInfo TakeListing(Visit& visit, int64_t index, bool mustBeSold) {
  std::vector<PaiMaiItemInfo>& own = visit.player.Of<Stall>().own;
  const PaiMaiItemInfo listing = Find(own, &PaiMaiItemInfo::index, index, RET_FAIL);
  const bool isSold = listing.dealTime > 0;
  if (isSold != mustBeSold) throw Refusal{RET_FAIL};
  std::erase_if(own, [=](const PaiMaiItemInfo& each) { return each.index == index; });
  return listing;
}

// Lists today's offers. Saves them in `seen`, so that the player gets exactly what he was shown.
void ShowGoods(Visit& visit, const TosGetPaiMaiHangItems& ask, TocGetPaiMaiHangItems& reply) {
  Stall& stall = visit.player.Of<Stall>();
  const int32_t today = visit.player.today;
  if (std::exchange(stall.day, today) != today) stall.seen.clear();
  reply.infos = GoodsOf(visit, ask.subType, ask.rootType);
  for (const PaiMaiItemInfo& listing : reply.infos)
    FindOrAdd(stall.seen, &PaiMaiItemInfo::index, listing.index) = listing;
  reply.sum = int32_t(reply.infos.size());
  reply.pageIndex = 1;
}

// The player buys an item in the auction house, which has its own money.
void Buy(Visit& visit, const TosBuyPaiMaiHangItem& ask, TocBuyPaiMaiHangItem&) {
  Stall& stall = visit.player.Of<Stall>();
  const PaiMaiItemInfo listing =
      Find(stall.seen, &PaiMaiItemInfo::index, ask.index, RET_SHOP_CANNOTFIND);
  if (visit.ValueOf(auctionMoney) < listing.price) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
  visit.AddToValue(auctionMoney, -listing.price);
  stall.boughtToday.push_back(listing.index);
  std::erase_if(stall.seen, [&](const auto& each) { return each.index == listing.index; });
  GiveOver(visit, listing);
}

void ShowOwnOffers(Visit& visit, const TosUpdateMyJiShouItems&, TocUpdateMyJiShouItems& reply) {
  SellSome(visit.server, visit.player);
  reply.infos = visit.player.Of<Stall>().own;
}

void TakeBack(Visit& visit, const TosPullOffJiShouItem& ask, TocPullOffJiShouItem&) {
  GiveOver(visit, TakeListing(visit, ask.Index, /*mustBeSold=*/false));
}

void CollectIncome(Visit& visit, const TosJieSuanJiShouItem& ask, TocJieSuanJiShouItem&) {
  const PaiMaiItemInfo sold = TakeListing(visit, ask.Index, /*mustBeSold=*/true);
  visit.AddToValue(auctionMoney, AuctionHouse::IncomeFrom(sold.price));
}

}  // namespace

// Registers the handlers of requests about the auction house.
void AnswerAuction(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    player.SetValue(auctionMoney, progress == Progress::Beginner ? 200 : 5'000);
  });
  server.AtNewDay([&server](Player& player) {
    SellSome(server, player);  // this still belongs to the old day
    player.Of<Stall>().boughtToday.clear();
    player.Of<Stall>().soldToday.clear();
  });
  server.On(ShowGoods);
  server.On(Buy);
  server.On(PutUp);
  server.On(ShowOwnOffers);
  server.On(TakeBack);
  server.On(CollectIncome);
}
