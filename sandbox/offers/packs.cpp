#include "sandbox/offers/packs.h"

#include <fmt/format.h>

#include "config/vip.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/doublegain.h"
#include "rules/lateplans.h"
#include "rules/rechargepacks.h"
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
constexpr int32_t day = 24 * 3600;

// How many packs (gifts for spending real money) the player hasn't claimed in time. He gets them by
// mail.
struct OwedPacks : wire::Message {
  int32_t count{};
  static const wire::Schema schema;
};
MESSAGE(OwedPacks, OPT(1, count));

void Give(Visit& visit, Gifts gifts, TocYueKaReward& reply) {
  for (const auto& [id, count] : gifts) reply.itemRewards.push_back({.id = id, .count = count});
  visit.Give(reply.itemRewards);
}

// A gift for spending real money. `claimed` is the key of a counter: `player.Pair(claimed)` returns
// how often the player has claimed this gift.
struct Pack {
  const RechargePack& what;
  int32_t claimed;
};
const Pack monthly = {RechargePacks::monthly, MonthPacks};
const Pack packs[] = {{RechargePacks::thousand, Paired::lingqu1000times},
                      {RechargePacks::tenThousand, Paired::lingqu10000times},
                      {RechargePacks::endless200, Paired::lingqu200times},
                      {RechargePacks::endless500, Paired::lingqu500times},
                      {RechargePacks::endless1000, Paired::wuxianlingqu1000times},
                      {RechargePacks::endless2000, Paired::wuxianlingqu2000times},
                      monthly};

int32_t DueOf(const Player& player, const Pack& pack) {
  const bool isOfMonth = pack.claimed == monthly.claimed;
  return pack.what.EarnedBy(isOfMonth ? player.Pair(ThisMonth) : player.props->Chongzhizuanshi) -
         player.Pair(pack.claimed);
}

void SendOwed(Visit& visit) {
  const int32_t count = std::exchange(visit.player.Of<OwedPacks>().count, 0);
  if (count < 1) return;
  std::vector<ItemInfo> items;
  for (const auto& [id, each] : monthly.what.gifts)
    items.push_back({.id = id, .count = each * count});
  SendMail(visit, "月度礼包", fmt::format("上月还有{}份月度礼包未领，现随信奉上。", count).c_str(),
           std::move(items));
}

void Take(Visit& visit, const Pack& pack, TocYueKaReward& reply) {
  if (DueOf(visit.player, pack) < 1) throw Refusal{RET_BOX_UNFINISH};
  visit.AddToPair(pack.claimed);
  const RechargePack& what = pack.what;
  std::vector<Gift> gifts(what.gifts.begin(), what.gifts.end());
  if (what.extraEach && visit.Pair(pack.claimed) % what.extraEach == 0) gifts.push_back(what.extra);
  Give(visit, gifts, reply);
}

void PayPlan(Visit& visit, int32_t allowed, int32_t times, int32_t lastTime) {
  if (visit.Pair(times) >= allowed) throw Refusal{RET_BOX_HAVEREWARD};
  const auto now = int32_t(visit.server.now());
  if (visit.Pair(lastTime) > 0 && now < visit.Pair(lastTime) + LatePlans::pause)
    throw Refusal{RET_BOX_UNFINISH};
  visit.AddToPair(times);
  visit.SetPair(lastTime, now);
}

void TakeFirstPlan(Visit& visit, TocYueKaReward& reply) {
  const int32_t shares = LatePlans::SharesOfFirst(
      LatePlans::DaysLate(visit.player.props->ActorCreateTime, visit.Pair(ServerStart)));
  if (!shares) throw Refusal{RET_BOX_UNFINISH};
  PayPlan(visit, shares, FirstPlan, FirstPlanTime);
  Give(visit, LatePlans::inFirst, reply);
}

void TakeSecondPlan(Visit& visit, TocYueKaReward& reply) {
  const ActorProps& props = *visit.player.props;
  if (props.Diamond < LatePlans::priceOfSecond) throw Refusal{RET_OTHER5_NOTENOUGHDIAMOND};
  PayPlan(visit, LatePlans::SharesOfSecond(props.ActorCreateTime), SecondPlan, SecondPlanTime);
  visit.Pay(VQPROPTYPE_DIAMOND, LatePlans::priceOfSecond);
  Give(visit, LatePlans::inSecond, reply);
}

}  // namespace

DoubleGain DoubleGainOf(const Visit& visit) {
  const int32_t created = visit.player.props->ActorCreateTime, opened = visit.Pair(ServerStart);
  const auto now = int32_t(visit.server.now());
  const int32_t days = std::min(DaysOfDoubleGain(now, opened, created), mostDaysOfDoubleGain);
  if (opened == 0 || now >= created + days * day) return {};
  return {.exp = 2, .others = IsServerYoung(now, opened) ? 1 : 2};
}

void AnswerPacks(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    // Some test accounts start with a player who seems to have played for months, so the server
    // must seem to be at least as old.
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
    player.Of<OwedPacks>().count += DueOf(player, monthly);
    for (const int32_t pair : {ThisMonth, MonthPacks}) player.SetPair(pair, 0);
  });
  server.AtLogin([](Visit& visit) {
    PushChests(visit);
    SendOwed(visit);
    visit.PushProps({VQPROPTYPE_CHONGZHIZUANSHI, VQPROPTYPE_CHONGZHIZUANSHIDAILY});
    visit.PushPairs({ThisMonth, MonthPacks});
  });
  for (const Pack& pack : packs)
    server.On(&TosYueKaReward::rewardType, pack.what.operation,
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
