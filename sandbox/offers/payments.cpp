#include "sandbox/offers/payments.h"

#include <fmt/format.h>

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
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/offers/membership.h"
#include "sandbox/pairs.h"
#include "sandbox/social/others.h"
#include "sandbox/trade/shops.h"
#include "sandbox/welfare/pass.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  FateCard = Paired::xianyuanKaFlag,
  FateProgress = Paired::XianYuanBoxOpenTimes,
  FateClaimed = Paired::XianYuanRewardFlag,
  Compensated = Paired::buy12flag,
  Feedback = Paired::shenmiJifen,
  ThisMonth = Paired::MonthChongZhiValue,
  ExchangesToday = Paired::yuekaduihuantimes,
  StoneExchanges = Paired::diaomondPayRewardYueKaTimes,
  PassPaid = Paired::isZhanLing
};
enum Offers {
  MonthCard = 4001,
  FirstLot = 4011,
  LastLot = 4013,
  Fate = 4041,
  PaidPass = 4042,
  LeastSpirit = 4043,
  MostSpirit = 4045
};
enum Items {
  StoneBag = 5,
  Evolution = 25,
  Return = 216,
  Marrow = 217,
  LotSlip = 529,
  DivineChest = 584,
  Stone = 592,
  GoldChest = 4004
};

// The card of fate for some days. Whoever has bought it has no such days: his lasts for good.
struct FateDays : wire::Message {
  int32_t left{};
  static const wire::Schema schema;
};
MESSAGE(FateDays, OPT(1, left));

void GiveTo(Visit& visit, TocYueKaReward& reply,
            const std::vector<std::pair<int32_t, int32_t>>& gifts) {
  for (const auto& [id, count] : gifts) reply.itemRewards.push_back({.id = id, .count = count});
  visit.Give(reply.itemRewards);
}

// --- Lots ---

struct Drawn {
  int32_t stones, pills;  // so many of each pill
};

// What was paid is drawn even when its day is over or its turn has passed. It then takes none of
// today's.
Drawn DrawLot(Visit& visit, int32_t lot) {
  ActorProps& props = *visit.player.props;
  const ShopItemData& offer = visit.server.tables.shopItemData[lot];
  constexpr int32_t pillsEach[] = {1, 3, 6};
  const int32_t stones = offer.value01 * visit.server.dice.Draw(100, 350) / 100;
  const int32_t pills = stones / std::max(offer.value01, 1) * pillsEach[lot - FirstLot];
  if (lot == FirstLot + props.CurChouQianNum) ++props.CurChouQianNum;
  visit.PushProps({VQPROPTYPE_CURCHOUQIANNUM});
  visit.Gain(VQPROPTYPE_DIAMOND, stones);
  visit.Give({{.id = Return, .count = pills}, {.id = Marrow, .count = pills}});
  visit.server.PushToAll(LotLine(visit.player, lot, stones));
  return {stones, pills};
}

// --- What an order brings ---

void CountRecharge(Visit& visit, int32_t yuan) {
  ActorProps& props = *visit.player.props;
  const int32_t stones = yuan * 10;
  for (int32_t ActorProps::*value :
       {&ActorProps::Chongzhizuanshi, &ActorProps::ChongzhizuanshiDaily, &ActorProps::VipExp,
        &ActorProps::ChongZhiJiFen})
    props.*value += stones;
  visit.PushProps({VQPROPTYPE_CHONGZHIZUANSHI, VQPROPTYPE_CHONGZHIZUANSHIDAILY, VQPROPTYPE_VIPEXP,
                   VQPROPTYPE_CHONGZHIJIFEN});
  RaiseMembership(visit);
  visit.AddToPair(ThisMonth, stones);
  visit.AddToPair(Feedback, stones);
}

void AddMonths(Visit& visit, int32_t count) {
  constexpr int32_t days = 30;
  visit.player.props->YuekaLeftDays += days * count;
  visit.player.props->YuekaLeftRewardTimes += count;
  visit.PushProps({VQPROPTYPE_LEFTYUEKATIMES, VQPROPTYPE_LEFTYUEKAREWARDTIMES});
}

// Returns what the reply says beside the goods.
int32_t Deliver(Visit& visit, const ShopItemData& offer) {
  CountRecharge(visit, offer.price);
  const bool isFirst = CountPurchase(visit, offer.id) == 0;
  if (offer.value01 > 0 && offer.type == ShopType::FirstTimesBuy)
    visit.Gain(VQPROPTYPE_DIAMOND, offer.price * 10 + (isFirst ? offer.value01 : offer.value02));
  if (offer.id >= LeastSpirit && offer.id <= MostSpirit) {
    AddPassSpirit(visit, offer.inventoryNums.at(0));
    return 0;
  }
  std::vector<ItemInfo> goods;
  for (const auto& [id, count] : Counted(offer.inventoryIDs, offer.inventoryNums))
    goods.push_back({.id = id, .count = count});
  visit.Give(goods);
  if (offer.id >= FirstLot && offer.id <= LastLot) return DrawLot(visit, offer.id).stones;
  if (offer.id == MonthCard) AddMonths(visit, 1);
  if (offer.id == PaidPass) visit.SetPair(PassPaid, 1);
  if (offer.id == Fate) {
    visit.player.Of<FateDays>().left = 0;
    visit.SetPair(FateCard, 1);
    visit.Give({{.id = Evolution, .count = 188}});
    Award(visit, Title::guestOfFate);
  }
  return 0;
}

// The payment service knows what was paid, and says so once. Returns what it was, if anything.
int32_t Settle(Visit& visit, const std::string& order) {
  const int32_t paid = visit.server.takeOrder(visit.player.role->UserID, order);
  const ShopItemData* offer = visit.server.tables.shopItemData.Find(paid);
  if (!offer || offer->saleType != ShopSaleType::Renminbi) return 0;
  const int32_t param = Deliver(visit, *offer);
  visit.Push(TocShopBuy{.id = paid, .count = 1, .isSuccess = true, .param = param});
  return paid;
}

// --- Daily rewards ---

void ClaimCard(Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
  ActorProps& props = *visit.player.props;
  if (props.YuekaLeftRewardTimes < 1) throw Refusal{RET_YUEKA_HAVENOTLEFTTIMES};
  --props.YuekaLeftRewardTimes;
  visit.PushProps({VQPROPTYPE_LEFTYUEKAREWARDTIMES});
  GiveTo(visit, reply, {{StoneBag, 3}, {Evolution, 10}, {Marrow, 2}});
}

void ClaimFate(Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
  constexpr int32_t forWeapon = 5;
  if (!visit.Pair(FateCard) || visit.Pair(FateClaimed)) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
  visit.SetPair(FateClaimed, 1);
  const int32_t progress = visit.Pair(FateProgress) + 1;
  visit.SetPair(FateProgress, progress % forWeapon);
  std::vector<std::pair<int32_t, int32_t>> gifts = {{StoneBag, 5}, {Evolution, 20}, {Return, 2}};
  if (progress == forWeapon) gifts.emplace_back(DivineChest, 1);
  GiveTo(visit, reply, gifts);
}

void CountExchange(Visit& visit) {
  constexpr int32_t mostToday = 20;
  if (visit.Pair(ExchangesToday) >= mostToday) throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  visit.AddToPair(ExchangesToday);
}

void TryFate(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  int32_t& days = visit.player.Of<FateDays>().left;
  constexpr int32_t lastsForGood = 1641;
  if (visit.Pair(FateCard) && days < 1) throw Refusal{lastsForGood};
  visit.Take(ask.configID, ask.count);
  days += visit.server.tables.inventory[ask.configID].values.at(0) * ask.count;
  visit.SetPair(FateCard, 1);
}

void ExchangeDays(Visit& visit, const TosYueKaReward&, TocYueKaReward&) {
  constexpr int32_t days = 60;
  ActorProps& props = *visit.player.props;
  if (props.YuekaLeftDays <= days) throw Refusal{RET_FAIL};
  CountExchange(visit);
  props.YuekaLeftDays -= days;
  ++props.YuekaLeftRewardTimes;
  visit.PushProps({VQPROPTYPE_LEFTYUEKATIMES, VQPROPTYPE_LEFTYUEKAREWARDTIMES});
}

// For those who bought stones without a bonus: one for each sixty yuan.
void ExchangeStones(Visit& visit, const TosYueKaReward&, TocYueKaReward&) {
  constexpr int32_t price = 660, each = 60, claims = 3;
  int32_t plain = 0;
  for (const auto [id, offer] : visit.server.tables.shopItemData)
    if (offer->saleType == ShopSaleType::Renminbi && offer->value01 > 0 &&
        offer->value01 == offer->price * 10 && (id < 4011 || id > 4019))
      plain += offer->price * std::max(TimesBought(visit.player, id) - 1, 0);
  if (visit.Pair(StoneExchanges) >= plain / each) throw Refusal{RET_OTHER1_BUYTIMESLIMIT};
  if (visit.player.props->Diamond < price) throw Refusal{RET_OTHER5_NOTENOUGHDIAMOND};
  CountExchange(visit);
  visit.Pay(VQPROPTYPE_DIAMOND, price);
  visit.AddToPair(StoneExchanges);
  visit.player.props->YuekaLeftRewardTimes += claims;
  visit.PushProps({VQPROPTYPE_LEFTYUEKAREWARDTIMES});
}

// What is owed to those who bought the packs of last year, one for each tier.
void Compensate(Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
  constexpr int32_t oldPacks[] = {4054, 4055, 4056};
  const int32_t done = visit.Pair(Compensated);
  int32_t tier = done;
  while (tier < std::ssize(oldPacks) && TimesBought(visit.player, oldPacks[tier]) != 1) ++tier;
  if (tier >= std::ssize(oldPacks)) throw Refusal{};
  visit.SetPair(Compensated, tier + 1);
  GiveTo(visit, reply, {{StoneBag, 10 * (tier + 1)}, {GoldChest, tier + 1}});
}

void DrawWithSlips(Visit& visit, const TosYueKaReward& ask, TocYueKaReward& reply) {
  if (ask.param < FirstLot || ask.param > LastLot) throw Refusal{};
  if (ask.param != FirstLot + visit.player.props->CurChouQianNum)
    throw Refusal{RET_CHOUQIAN_FINISHED};
  visit.Take(LotSlip, visit.server.tables.shopItemData[ask.param].price);
  const auto [stones, pills] = DrawLot(visit, ask.param);
  reply.itemRewards = {{.id = Stone, .count = stones},
                       {.id = Return, .count = pills},
                       {.id = Marrow, .count = pills}};
}

// --- Gift codes ---

struct UsedCodes : wire::Message {
  std::vector<std::string> all;
  static const wire::Schema schema;
};
MESSAGE(UsedCodes, REP(1, all));

void Redeem(Visit& visit, const TosJiHuoMa& ask, TocJiHuoMa& reply) {
  static const std::map<std::string, std::vector<ItemInfo>> codes = {
      {"XIANYUAN", {{.id = Stone, .count = 500}, {.id = Evolution, .count = 30}}},
      {"LANXIJI666", {{.id = GoldChest, .count = 1}, {.id = Marrow, .count = 6}}}};
  const auto code = codes.find(ask.jihuoma);
  std::vector<std::string>& used = visit.player.Of<UsedCodes>().all;
  if (code == codes.end()) throw Refusal{RET_OTHER6_UNACTIVEJIHUOMA};
  if (std::ranges::count(used, code->first)) throw Refusal{RET_OTHER6_HADGETJIHUOMA};
  used.push_back(code->first);
  reply.items = code->second;
  visit.Give(reply.items);
}

}  // namespace

TocTextInfos LotLine(const Player& drawer, int32_t lot, int32_t stones) {
  constexpr const char* names[] = {"下下签", "中平签", "上上签"};
  constexpr int32_t least[] = {60, 200, 450};
  TocTextInfos line = About<TocTextInfos>(drawer);
  const char* const name = names[lot - FirstLot];
  line.type = VQTEXTINFOTYPE_CHOUQIAN;
  line.content = fmt::format("{} 摇得{}，得灵石{}", drawer.props->ActorName, name, stones);
  line.systemParams = {drawer.props->ActorName, name, std::to_string(stones),
                       std::to_string(stones / least[lot - FirstLot])};
  return line;
}

void AnswerPayments(GameServer& server) {
  server.AtNewDay([](Player& player) {
    ActorProps& props = *player.props;
    props.CurChouQianNum = 0;
    if (props.YuekaLeftDays > 0 && --props.YuekaLeftDays > 0) ++props.YuekaLeftRewardTimes;
    int32_t& fate = player.Of<FateDays>().left;
    if (fate > 0 && --fate == 0) player.SetPair(FateCard, 0);
    player.SetPair(FateClaimed, 0);
    player.SetPair(ExchangesToday, 0);
  });
  server.AtLogin([](Visit& visit) {
    visit.PushProps(
        {VQPROPTYPE_LEFTYUEKATIMES, VQPROPTYPE_LEFTYUEKAREWARDTIMES, VQPROPTYPE_CURCHOUQIANNUM});
    visit.PushPairs({FateCard, FateProgress, FateClaimed, Compensated, Feedback, ExchangesToday,
                     StoneExchanges});
  });

  server.On([](Visit& visit, const TosGetChongZhiLingShi& ask, TocGetChongZhiLingShi& reply) {
    reply.itemID = Settle(visit, ask.orderID);
  });
  // Who paid on another device finds it when he comes.
  server.AtLogin([](Visit& visit) {
    visit.Later(
        [](Visit& present) {
          for (const std::string& order : present.server.openOrders(present.player.role->UserID))
            Settle(present, order);
        },
        3);
  });

  // Points of another server buy the card, too.
  server.On(&TosZhuanYiJiFenBuy::id, MonthCard,
            [](Visit& visit, const TosZhuanYiJiFenBuy& ask, TocZhuanYiJiFenBuy&) {
              Sell(visit, ask.id, ask.count);
              AddMonths(visit, ask.count);
            });

  constexpr int32_t monthSlip = 532, fateSlip = 516;
  server.On(&TosUsePackageItem::configID, monthSlip,
            [](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
              visit.Take(monthSlip, ask.count);
              AddMonths(visit, ask.count);
            });
  server.On(&TosUsePackageItem::configID, fateSlip, TryFate);

  const auto reward = [&](int32_t type, auto answer) {
    server.On(&TosYueKaReward::rewardType, type, answer);
  };
  reward(RewardOp::MonthCard, ClaimCard);
  reward(RewardOp::FateCard, ClaimFate);
  reward(RewardOp::TradeDays, ExchangeDays);
  reward(RewardOp::Compensation, Compensate);
  reward(RewardOp::TradeStones, ExchangeStones);
  reward(RewardOp::DrawLot, DrawWithSlips);

  server.On(Redeem);
}
