#include "sandbox/offers/packs.h"

#include <fmt/format.h>

#include "config/vip.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"
#include "sandbox/social/mails.h"
#include "sandbox/welfare/chests.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  ServerStart = Paired::serverstarttime,
  FirstPlan = Paired::houJinRewardTimes,
  FirstPlanTime = Paired::houJinRewardShiJian,
  ThisMonth = Paired::MonthChongZhiValue,
  MonthPacks = Paired::yueleichong200rewardTimes,
  SecondPlan = Paired::houJinRewardTimes02,
  SecondPlanTime = Paired::houJinRewardShiJian02
};
enum Items {
  StoneBag = 5,
  CoinBag = 6,
  Evolution = 25,
  SoulRefiner = 211,
  ImmortalStone = 212,
  StrongStone = 213,
  Return = 216,
  Marrow = 217,
  Drill = 222,
  Crystal = 401,
  GoldMother = 402,
  WarSoul = 502,
  WheelReset = 511,
  WildCard = 517,
  YuanPill = 580,
  DreamCard = 581,
  LongDreamCard = 582,
  MaterialChest = 583,
  DivineChest = 584,
  OldCoin = 585,
  GoldenRat = 587,
  NianPart = 588,
  Firecracker = 589,
  YearOfTheRat = 590,
  GreatLuck = 591
};
constexpr int32_t day = 24 * 3600;

// Packs that were paid for last month and not claimed. They are sent.
struct OwedPacks : wire::Message {
  int32_t count{};
  static const wire::Schema schema;
};
MESSAGE(OwedPacks, OPT(1, count));

using Gifts = std::vector<std::pair<int32_t, int32_t>>;  // items and counts

void Give(Visit& visit, const Gifts& gifts, TocYueKaReward& reply) {
  for (const auto& [id, count] : gifts) reply.itemRewards.push_back({.id = id, .count = count});
  visit.Give(reply.itemRewards);
}

// One gift for each so much that was recharged. Some add another one to every so many.
struct Pack {
  int32_t type, pair;
  int32_t each, from;  // in spirit stones
  bool isOfMonth;
  Gifts gifts;
  int32_t extraEach = 0;
  std::pair<int32_t, int32_t> extra = {};
};

const std::vector<Pack>& Packs() {
  static const std::vector<Pack> packs = {
      {RewardOp::Thousand,
       Paired::lingqu1000times,
       10'000,
       100'000,
       false,
       {{StoneBag, 50}, {CoinBag, 10'000}, {Crystal, 60}, {SoulRefiner, 200}, {GoldMother, 20}}},
      {RewardOp::TenThousand,
       Paired::lingqu10000times,
       100'000,
       100'000,
       false,
       {{StoneBag, 300},
        {DivineChest, 30},
        {StrongStone, 2},
        {Drill, 5},
        {Marrow, 750},
        {LongDreamCard, 10}}},
      {RewardOp::EndlessOf200,
       Paired::lingqu200times,
       2'000,
       0,
       false,
       {{YuanPill, 60},
        {DreamCard, 2},
        {Evolution, 20},
        {ImmortalStone, 1},
        {StoneBag, 5},
        {WarSoul, 3},
        {GoldMother, 1},
        {CoinBag, 2'000}},
       50,
       {WheelReset, 1}},
      {RewardOp::EndlessOf500,
       Paired::lingqu500times,
       5'000,
       0,
       false,
       {{StoneBag, 25},
        {CoinBag, 10'000},
        {GoldMother, 10},
        {Marrow, 30},
        {Return, 10},
        {MaterialChest, 5}},
       20,
       {LongDreamCard, 10}},
      {RewardOp::EndlessOf1000,
       Paired::wuxianlingqu1000times,
       10'000,
       0,
       false,
       {{StoneBag, 50},
        {CoinBag, 20'000},
        {Marrow, 100},
        {Return, 150},
        {Evolution, 200},
        {DreamCard, 2}},
       10,
       {Marrow, 500}},
      {RewardOp::EndlessOf2000,
       Paired::wuxianlingqu2000times,
       20'000,
       0,
       false,
       {{StoneBag, 50},
        {Marrow, 200},
        {Return, 200},
        {Evolution, 200},
        {WildCard, 10},
        {OldCoin, 40}},
       5,
       {WildCard, 50}},
      {RewardOp::OfMonth,
       Paired::yueleichong200rewardTimes,
       2'000,
       0,
       true,
       {{StoneBag, 10}, {CoinBag, 5'000}, {Evolution, 50}, {Return, 5}, {Marrow, 20}}}};
  return packs;
}

const Pack& PackOfMonth() {
  return *std::ranges::find_if(Packs(), &Pack::isOfMonth);
}

int32_t DueOf(const Player& player, const Pack& pack) {
  const int32_t recharged = pack.isOfMonth ? player.Pair(ThisMonth) : player.props->Chongzhizuanshi;
  return std::max(recharged - pack.from, 0) / pack.each - player.Pair(pack.pair);
}

void SendOwed(Visit& visit) {
  const int32_t count = std::exchange(visit.player.Of<OwedPacks>().count, 0);
  if (count < 1) return;
  std::vector<ItemInfo> items;
  for (const auto& [id, each] : PackOfMonth().gifts)
    items.push_back({.id = id, .count = each * count});
  SendMail(visit, "月度礼包", fmt::format("上月还有{}份月度礼包未领，现随信奉上。", count).c_str(),
           std::move(items));
}

void Take(Visit& visit, const Pack& pack, TocYueKaReward& reply) {
  const int32_t claimed = visit.Pair(pack.pair);
  if (DueOf(visit.player, pack) < 1) throw Refusal{RET_BOX_UNFINISH};
  visit.SetPair(pack.pair, claimed + 1);
  Gifts gifts = pack.gifts;
  if (pack.extraEach && (claimed + 1) % pack.extraEach == 0) gifts.push_back(pack.extra);
  Give(visit, gifts, reply);
}

// A plan for those who came late pays every three days.
void PayPlan(Visit& visit, int32_t allowed, int32_t times, int32_t lastTime) {
  if (visit.Pair(times) >= allowed) throw Refusal{RET_BOX_HAVEREWARD};
  const auto now = int32_t(visit.server.now());
  if (visit.Pair(lastTime) > 0 && now < visit.Pair(lastTime) + 3 * day)
    throw Refusal{RET_BOX_UNFINISH};
  visit.AddToPair(times);
  visit.SetPair(lastTime, now);
}

void TakeFirstPlan(Visit& visit, TocYueKaReward& reply) {
  constexpr int32_t beginning = 1562256000;
  const int32_t late =
      visit.player.props->ActorCreateTime - std::max(visit.Pair(ServerStart), beginning);
  if (late < 30 * day) throw Refusal{RET_BOX_UNFINISH};
  PayPlan(visit, std::min((late / day - 30) / 30 + 2, 12), FirstPlan, FirstPlanTime);
  Give(visit, {{StoneBag, 60}, {CoinBag, 10'000}, {ImmortalStone, 5}, {WarSoul, 10}}, reply);
}

void TakeSecondPlan(Visit& visit, TocYueKaReward& reply) {
  constexpr int32_t beginning = 1579816800, price = 3000;
  const int32_t late = visit.player.props->ActorCreateTime - beginning;
  const int32_t periods = std::clamp(late / (3 * day), 0, 10);
  if (visit.player.props->Diamond < price) throw Refusal{RET_OTHER5_NOTENOUGHDIAMOND};
  PayPlan(visit, periods + 5, SecondPlan, SecondPlanTime);
  visit.Pay(VQPROPTYPE_DIAMOND, price);
  Give(visit,
       {{GoldenRat, 60}, {NianPart, 2}, {Firecracker, 150}, {YearOfTheRat, 60}, {GreatLuck, 3}},
       reply);
}

}  // namespace

// The later he came, the longer it lasts.
DoubleGain DoubleGainOf(const Visit& visit) {
  const int32_t created = visit.player.props->ActorCreateTime, opened = visit.Pair(ServerStart);
  const auto now = int32_t(visit.server.now());
  constexpr int32_t most = 45;
  const int32_t late = (created - opened) / day;
  const bool isYoung = now - opened < 30 * day;
  const int32_t days = isYoung ? 3 : late < 28 ? 15 : std::min(15 + (late - 30) / 3, most);
  if (opened == 0 || now >= created + days * day) return {};
  return {.exp = 2, .others = isYoung ? 1 : 2};
}

void AnswerPacks(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    // Those who have come far came late: a hundred days after the server's start.
    const int32_t age = progress == Progress::Beginner ? 10 : 100;
    player.SetPair(ServerStart, int32_t(server.now()) - age * day);
    if (progress != Progress::End) return;
    player.props->Chongzhizuanshi = 100'000;
    player.SetPair(ThisMonth, 6'000);
  });
  server.AtNewDay([&server](Player& player) {
    RenewChests(player, server.tables, {GetTreasureType::MeiriChongzhi});
    player.props->ChongzhizuanshiDaily = 0;
  });
  server.AtNewMonth([](Player& player) {
    player.Of<OwedPacks>().count += DueOf(player, PackOfMonth());
    for (const int32_t pair : {ThisMonth, MonthPacks}) player.SetPair(pair, 0);
  });
  server.AtLogin([](Visit& visit) {
    PushChests(visit);
    SendOwed(visit);
    visit.PushProps({VQPROPTYPE_CHONGZHIZUANSHI, VQPROPTYPE_CHONGZHIZUANSHIDAILY});
    visit.PushPairs({ThisMonth, MonthPacks});
  });
  for (const Pack& pack : Packs())
    server.On(&TosYueKaReward::rewardType, pack.type,
              [&pack](Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
                Take(visit, pack, reply);
              });
  const auto plan = [&server](int32_t type, auto take) {
    server.On(
        &TosYueKaReward::rewardType, type,
        [take](Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) { take(visit, reply); });
  };
  plan(RewardOp::FirstPlan, TakeFirstPlan);
  plan(RewardOp::SecondPlan, TakeSecondPlan);
}
