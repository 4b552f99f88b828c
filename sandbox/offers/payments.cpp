#include "sandbox/offers/payments.h"

#include <fmt/format.h>

#include <cctype>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "config/shop.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "rules/cards.h"
#include "rules/lots.h"
#include "rules/oldpacks.h"
#include "rules/pass.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/offers/membership.h"
#include "sandbox/offers/packs.h"
#include "sandbox/pairs.h"
#include "sandbox/social/chats.h"
#include "sandbox/social/others.h"
#include "sandbox/trade/shops.h"
#include "sandbox/welfare/pass.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  HasFateCard = Paired::xianyuanKaFlag,
  FateProgress = Paired::XianYuanBoxOpenTimes,
  FateClaimed = Paired::XianYuanRewardFlag,
  Compensated = Paired::buy12flag,
  Feedback = Paired::shenmiJifen,
  PaidThisMonth = Paired::MonthChongZhiValue,
  ExchangesToday = Paired::yuekaduihuantimes,
  AllStoneExchanges = Paired::diaomondPayRewardYueKaTimes,
  PassPaid = Paired::isZhanLing
};

// For how many more days the player can try out the card of fate. 0 if he has bought the card.
struct FateDays : wire::Message {
  int32_t left{};
  static const wire::Schema schema;
};
MESSAGE(FateDays, OPT(1, left));

bool IsLot(int32_t offer) {
  return offer >= Lots::first && offer <= Lots::last;
}

struct Prize {
  int32_t stones, pills;  // how many of each of the two pills
};

// Counts a fortune stick for today, unless its payment came so late that it isn't the next one.
void CountLotOfToday(Visit& visit, int32_t lot) {
  int32_t& drawnToday = visit.player.props->CurChouQianNum;
  if (lot == Lots::first + drawnToday) ++drawnToday;
  visit.PushProps({VQPROPTYPE_CURCHOUQIANNUM});
}

// Gives the player the prize for a fortune stick. The more stones he wins, the more pills he gets.
Prize DrawLot(Visit& visit, int32_t lot) {
  const ShopItemData& offer = visit.server.tables.shopItemData[lot];
  const int32_t leastStones = offer.value01;
  const int32_t percentOfLeast = visit.server.dice.Draw(/*from=*/100, /*to=*/350);
  const int32_t stones = leastStones * percentOfLeast / 100;
  // He gets 1, 2 or 3 pills for each yuan or slip that he has paid. The client computes the same.
  const int32_t pills = stones / leastStones * offer.price;
  CountLotOfToday(visit, lot);
  visit.Gain(VQPROPTYPE_DIAMOND, stones);
  visit.Give(
      {{.id = Goods::returnPill, .count = pills}, {.id = Goods::marrowPill, .count = pills}});
  TellOfLot(visit.server, LotLine(visit.player, offer, stones));
  return {stones, pills};
}

// Counts real money that the player has spent, for his VIP level and for several gifts.
void CountRecharge(Visit& visit, int32_t yuan) {
  ActorProps& props = *visit.player.props;
  const int32_t stones = yuan * stonesPerYuan;
  props.Chongzhizuanshi += stones;
  props.ChongzhizuanshiDaily += stones;
  props.VipExp += stones;
  props.ChongZhiJiFen += stones;
  visit.PushProps({VQPROPTYPE_CHONGZHIZUANSHI, VQPROPTYPE_CHONGZHIZUANSHIDAILY, VQPROPTYPE_VIPEXP,
                   VQPROPTYPE_CHONGZHIJIFEN});
  RaiseMembership(visit);
  visit.AddToValue(PaidThisMonth, stones);
  visit.AddToValue(Feedback, stones);
}

void AddToMonthCard(Visit& visit, int32_t days, int32_t gifts) {
  visit.player.props->YuekaLeftDays += days;
  visit.player.props->YuekaLeftRewardTimes += gifts;
  visit.PushProps({VQPROPTYPE_LEFTYUEKATIMES, VQPROPTYPE_LEFTYUEKAREWARDTIMES});
}

// Gives the player the card of fate that he has bought, and a present. The card never expires.
void GiveFateCard(Visit& visit) {
  visit.player.Of<FateDays>().left = 0;  // ends the trial of the card
  visit.SetValue(HasFateCard, 1);
  visit.Give({{.id = FateCard::atOnce.first, .count = FateCard::atOnce.second}});
  Award(visit, Title::guestOfFate);
}

// Gives the player the stones he has bought, and a bonus: value01 the first time, value02 later.
void GiveStones(Visit& visit, const ShopItemData& offer, bool isFirstPurchase) {
  if (offer.value01 < 1 || offer.type != ShopType::FirstTimesBuy) return;  // it sells no stones
  const int32_t bonus = isFirstPurchase ? offer.value01 : offer.value02;
  visit.Gain(VQPROPTYPE_DIAMOND, offer.price * stonesPerYuan + bonus);
}

// Delivers what the player has paid for. Returns the spirit stones won with a fortune stick, or 0.
int32_t Deliver(Visit& visit, const ShopItemData& offer) {
  CountRecharge(visit, offer.price);
  const int32_t boughtBefore = CountPurchase(visit, offer.id);
  GiveStones(visit, offer, /*isFirstPurchase=*/boughtBefore == 0);
  if (std::ranges::count(Pass::spirit, offer.id))
    AddPassSpirit(visit, offer.inventoryNums.at(0));
  else
    visit.Give(ToItems(Counted(offer.inventoryIDs, offer.inventoryNums)));
  if (offer.id == MonthCard::offer) AddToMonthCard(visit, MonthCard::days, /*gifts=*/1);
  if (offer.id == Pass::paidHalf) visit.SetValue(PassPaid, 1);
  if (offer.id == FateCard::offer) GiveFateCard(visit);
  return IsLot(offer.id) ? DrawLot(visit, offer.id).stones : 0;
}

// Delivers what the player has bought with this order. Returns the offer's id, or 0 for nothing.
int32_t Settle(Visit& visit, const std::string& order) {
  const int32_t offerID = visit.server.takeOrder(visit.player.role->UserID, order);
  const ShopItemData* offer = visit.server.tables.shopItemData.Find(offerID);
  if (!offer || offer->saleType != ShopSaleType::Renminbi) return 0;
  const int32_t stones = Deliver(visit, *offer);
  visit.Push(TocShopBuy{.id = offerID, .count = 1, .isSuccess = true, .param = stones});
  return offerID;
}

// Delivers orders that the player has paid for on another device.
void SettleOpenOrders(Visit& visit) {
  for (const auto& order : visit.server.openOrders(visit.player.role->UserID)) Settle(visit, order);
}

void RenewMonthCard(ActorProps& props, int32_t daysGone) {
  if (props.YuekaLeftDays < 1) return;
  // One for each day, even if he was offline. The first came with the card, so its end adds none.
  props.YuekaLeftRewardTimes += std::min(daysGone, props.YuekaLeftDays - 1);
  props.YuekaLeftDays = std::max(props.YuekaLeftDays - daysGone, 0);
}

void RenewFateCard(Player& player) {
  int32_t& daysOfTrial = player.Of<FateDays>().left;
  if (daysOfTrial > 0 && daysOfTrial <= player.daysGone) player.SetValue(HasFateCard, 0);
  daysOfTrial = std::max(daysOfTrial - player.daysGone, 0);
  player.SetValue(FateClaimed, 0);
}

void ClaimMonthCard(Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
  ActorProps& props = *visit.player.props;
  if (props.YuekaLeftRewardTimes < 1) throw Refusal{RET_YUEKA_HAVENOTLEFTTIMES};
  --props.YuekaLeftRewardTimes;
  visit.PushProps({VQPROPTYPE_LEFTYUEKAREWARDTIMES});
  GiveReward(visit, MonthCard::ofDay, reply);
}

// Gives the player the daily gifts of the fate card. After enough claims, he also gets a weapon.
void ClaimFateCard(Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
  if (!visit.ValueOf(HasFateCard) || visit.ValueOf(FateClaimed))
    throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
  visit.SetValue(FateClaimed, 1);
  const int32_t progress = visit.ValueOf(FateProgress) + 1;
  visit.SetValue(FateProgress, progress % FateCard::claimsForWeapon);
  std::vector<Gift> gifts(std::begin(FateCard::ofDay), std::end(FateCard::ofDay));
  if (progress == FateCard::claimsForWeapon) gifts.emplace_back(Goods::divineChest, 1);
  GiveReward(visit, gifts, reply);
}

// Uses items that give the player a fate card for some days.
void TryFateCard(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  int32_t& daysOfTrial = visit.player.Of<FateDays>().left;
  const bool hasBoughtCard = visit.ValueOf(HasFateCard) && daysOfTrial < 1;
  constexpr int32_t boughtCardNeverExpires = 1641;  // an error code
  if (hasBoughtCard) throw Refusal{boughtCardNeverExpires};
  visit.Take(ask.configID, ask.count);
  const int32_t daysPerItem = visit.server.tables.inventory[ask.configID].values.at(0);
  daysOfTrial += daysPerItem * ask.count;
  visit.SetValue(HasFateCard, 1);
}

// The player can buy more gifts of the month card only a few times a day. Counts one of them.
void CountExchangeOfToday(Visit& visit) {
  if (visit.ValueOf(ExchangesToday) >= MonthCard::exchangesADay)
    throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  visit.AddToValue(ExchangesToday);
}

// The player gives up some days of his month card for one more gift. At least one day must remain.
void ExchangeDays(Visit& visit, const TosYueKaReward&, TocYueKaReward&) {
  if (visit.player.props->YuekaLeftDays <= MonthCard::daysForClaim) throw Refusal{RET_FAIL};
  CountExchangeOfToday(visit);
  AddToMonthCard(visit, -MonthCard::daysForClaim, /*gifts=*/1);
}

// Returns the yuan that he has paid for spirit stones at the normal price, without daily offers.
int32_t YuanForStones(const Visit& visit) {
  int32_t yuan = 0;
  for (const auto [id, offer] : visit.server.tables.shopItemData)
    if (!Lots::IsDailyOffer(id))
      yuan += MonthCard::PlainRecharge(*offer, TimesBought(visit.player, id));
  return yuan;
}

// The player pays with spirit stones, and can claim more gifts of the month card. The more stones
// he has bought with real money, the more often he can do this in total.
void ExchangeStones(Visit& visit, const TosYueKaReward&, TocYueKaReward&) {
  const int32_t exchangesAllowed = YuanForStones(visit) / MonthCard::yuanForExchange;
  if (visit.ValueOf(AllStoneExchanges) >= exchangesAllowed) throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  if (visit.player.props->Diamond < MonthCard::stonesForClaims)
    throw Refusal{RET_OTHER5_NOTENOUGHDIAMOND};
  CountExchangeOfToday(visit);
  visit.Pay(VQPROPTYPE_DIAMOND, MonthCard::stonesForClaims);
  visit.AddToValue(AllStoneExchanges);
  visit.player.props->YuekaLeftRewardTimes += MonthCard::claimsForStones;
  visit.PushProps({VQPROPTYPE_LEFTYUEKAREWARDTIMES});
}

// A player who bought gift packs last year can claim a present for each of them, in their order.
void Compensate(Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
  const int32_t lastClaimed = visit.ValueOf(Compensated);  // the number of the pack, from 1
  for (int32_t number = lastClaimed + 1; number <= std::ssize(packsOfLastYear); ++number) {
    if (TimesBought(visit.player, packsOfLastYear[number - 1]) == 0) continue;
    visit.SetValue(Compensated, number);
    const Gift gifts[] = {{Goods::stoneBag, 10 * number}, {Goods::goldChest, number}};
    return GiveReward(visit, gifts, reply);
  }
  throw Refusal{};
}

// The player draws his next fortune stick of the day, and pays with slips instead of money.
void DrawWithSlips(Visit& visit, const TosYueKaReward& ask, TocYueKaReward& reply) {
  const int32_t lot = ask.param, nextToday = Lots::first + visit.player.props->CurChouQianNum;
  if (!IsLot(lot)) throw Refusal{};
  if (lot != nextToday) throw Refusal{RET_CHOUQIAN_FINISHED};
  visit.Take(Goods::lotSlip, visit.server.tables.shopItemData[lot].price);
  const auto [stones, pills] = DrawLot(visit, lot);  // also gives him these prizes
  reply.itemRewards = {{.id = Goods::spiritStone, .count = stones},
                       {.id = Goods::returnPill, .count = pills},
                       {.id = Goods::marrowPill, .count = pills}};
}

struct UsedCodes : wire::Message {
  std::vector<std::string> all;
  static const wire::Schema schema;
};
MESSAGE(UsedCodes, REP(1, all));

// Gives the player the items for a gift code. He can use each code once, and type it in small
// letters.
void Redeem(Visit& visit, const TosJiHuoMa& ask, TocJiHuoMa& reply) {
  static const std::map<std::string, std::vector<ItemInfo>> codes = {
      {"XIANYUAN",
       {{.id = Goods::spiritStone, .count = 500}, {.id = Goods::evolutionPill, .count = 30}}},
      {"LANXIJI666",
       {{.id = Goods::goldChest, .count = 1}, {.id = Goods::marrowPill, .count = 6}}}};
  std::string typed = ask.jihuoma;
  for (char& letter : typed) letter = char(std::toupper(uint8_t(letter)));
  const auto code = codes.find(typed);
  std::vector<std::string>& used = visit.player.Of<UsedCodes>().all;
  if (code == codes.end()) throw Refusal{RET_OTHER6_UNACTIVEJIHUOMA};
  if (std::ranges::count(used, code->first)) throw Refusal{RET_OTHER6_HADGETJIHUOMA};
  used.push_back(code->first);
  reply.items = code->second;
  visit.Give(reply.items);
}

// Registers what the server does about the month card and the card of fate.
void AnswerCards(GameServer& server) {
  constexpr int32_t monthVoucher = 532, fateTrial = 516;
  server.On(&TosUsePackageItem::configID, monthVoucher,
            [](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
              visit.Take(monthVoucher, ask.count);
              AddToMonthCard(visit, MonthCard::days * ask.count, /*gifts=*/ask.count);
            });
  server.On(&TosUsePackageItem::configID, fateTrial, TryFateCard);
  // Sells the month card for points that the player has brought from another server.
  server.On(&TosZhuanYiJiFenBuy::id, MonthCard::offer,
            [](Visit& visit, const TosZhuanYiJiFenBuy& ask, TocZhuanYiJiFenBuy&) {
              Buy(visit, ask.id, ask.count);
              AddToMonthCard(visit, MonthCard::days * ask.count, /*gifts=*/ask.count);
            });
  server.On(&TosYueKaReward::rewardType, RewardOp::MonthCard, ClaimMonthCard);
  server.On(&TosYueKaReward::rewardType, RewardOp::FateCard, ClaimFateCard);
  server.On(&TosYueKaReward::rewardType, RewardOp::TradeDays, ExchangeDays);
  server.On(&TosYueKaReward::rewardType, RewardOp::TradeStones, ExchangeStones);
}

}  // namespace

// Returns the chat line about the spirit stones that a player has won with a fortune stick (`lot`).
TocTextInfos LotLine(const Player& drawer, const ShopItemData& lot, int32_t stones) {
  TocTextInfos line = About<TocTextInfos>(drawer);
  line.type = VQTEXTINFOTYPE_CHOUQIAN;
  line.content = fmt::format("{} 摇得{}，得灵石{}", drawer.props->ActorName, lot.name, stones);
  // If this is a high number, the client announces the prize at the top of the screen.
  const int32_t timesTheLeast = stones / lot.value01;
  line.systemParams = {drawer.props->ActorName, lot.name, std::to_string(stones),
                       std::to_string(timesTheLeast)};
  return line;
}

// Registers all that the server does about payments and what they bring.
void AnswerPayments(GameServer& server) {
  server.AtNewDay([](Player& player) {
    player.props->CurChouQianNum = 0;
    RenewMonthCard(*player.props, player.daysGone);
    RenewFateCard(player);
    player.SetValue(ExchangesToday, 0);
  });
  server.AtLogin([](Visit& visit) {
    visit.PushProps(
        {VQPROPTYPE_LEFTYUEKATIMES, VQPROPTYPE_LEFTYUEKAREWARDTIMES, VQPROPTYPE_CURCHOUQIANNUM});
    visit.PushValues({HasFateCard, FateProgress, FateClaimed, Compensated, Feedback, ExchangesToday,
                      AllStoneExchanges});
    // By then, the client has a screen that can show what he gets.
    visit.Later(SettleOpenOrders, /*seconds=*/3);
  });
  server.On([](Visit& visit, const TosGetChongZhiLingShi& ask, TocGetChongZhiLingShi& reply) {
    reply.itemID = Settle(visit, ask.orderID);
  });
  AnswerCards(server);
  server.On(&TosYueKaReward::rewardType, RewardOp::Compensation, Compensate);
  server.On(&TosYueKaReward::rewardType, RewardOp::DrawLot, DrawWithSlips);
  server.On(Redeem);
}
