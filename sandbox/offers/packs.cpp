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

void GiveReward(Visit& visit, Gifts gifts, TocYueKaReward& reply) {
  reply.itemRewards = ToItems(gifts);
  visit.Give(reply.itemRewards);
}

namespace {

enum Pairs {
  ServerStart = Paired::serverstarttime,
  PaidThisMonth = Paired::MonthChongZhiValue,
  MonthPacks = Paired::yueleichong200rewardTimes
};
constexpr int32_t day = 24 * 3600;

// How many packs (gifts for real money) the player hasn't claimed in time. He gets them by mail.
struct OwedPacks : wire::Message {
  int32_t count{};
  static const wire::Schema schema;
};
MESSAGE(OwedPacks, OPT(1, count));

// A gift for spending real money. `player.ValueOf(claimed)` is how often he has claimed it.
struct Pack {
  const RechargePack& offer;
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

// Returns how many of these packs the player has earned and not claimed yet.
int32_t DuePacks(const Player& player, const Pack& pack) {
  const bool isMonthly = pack.claimed == monthly.claimed;
  const int32_t paid = isMonthly ? player.ValueOf(PaidThisMonth) : player.props->Chongzhizuanshi;
  return pack.offer.EarnedBy(paid) - player.ValueOf(pack.claimed);
}

// Mails the player the monthly packs that he earned last month but didn't claim in time.
void MailOwedPacks(Visit& visit) {
  const int32_t count = std::exchange(visit.player.Of<OwedPacks>().count, 0);
  if (count < 1) return;
  std::vector<ItemInfo> items = ToItems(monthly.offer.gifts);
  for (ItemInfo& item : items) item.count *= count;
  SendMail(visit, "月度礼包", fmt::format("上月还有{}份月度礼包未领，现随信奉上。", count).c_str(),
           std::move(items));
}

void ClaimPack(Visit& visit, const Pack& pack, TocYueKaReward& reply) {
  if (DuePacks(visit.player, pack) < 1) throw Refusal{RET_BOX_UNFINISH};
  visit.AddToValue(pack.claimed);
  const RechargePack& offer = pack.offer;
  std::vector<Gift> gifts(offer.gifts.begin(), offer.gifts.end());
  // For example, every tenth pack contains something extra.
  if (offer.extraEach && visit.ValueOf(pack.claimed) % offer.extraEach == 0)
    gifts.push_back(offer.extra);
  GiveReward(visit, gifts, reply);
}

// The paired values that say how often the player has claimed a plan's items, and when he last did.
struct Plan {
  int32_t claims, lastClaim;
};
constexpr Plan firstPlan{Paired::houJinRewardTimes, Paired::houJinRewardShiJian};
constexpr Plan secondPlan{Paired::houJinRewardTimes02, Paired::houJinRewardShiJian02};

void CountClaim(Visit& visit, const Plan& plan, int32_t most) {
  if (visit.ValueOf(plan.claims) >= most) throw Refusal{RET_BOX_HAVEREWARD};
  const int32_t now = int32_t(visit.server.now()), lastClaim = visit.ValueOf(plan.lastClaim);
  if (lastClaim > 0 && now < lastClaim + LatePlans::pause) throw Refusal{RET_BOX_UNFINISH};
  visit.AddToValue(plan.claims);
  visit.SetValue(plan.lastClaim, now);
}

// If a player began long after his server opened, he can claim the same gift several times, so that
// he catches up. The later he began, the more often he can. This offer is the first of two "plans".
void ClaimFirstPlan(Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
  const int32_t daysLate =
      LatePlans::DaysLate(visit.player.props->ActorCreateTime, visit.ValueOf(ServerStart));
  const int32_t mostClaims = LatePlans::SharesOfFirst(daysLate);
  if (mostClaims == 0) throw Refusal{RET_BOX_UNFINISH};
  CountClaim(visit, firstPlan, mostClaims);
  GiveReward(visit, LatePlans::giftOfFirst, reply);
}

void ClaimSecondPlan(Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
  const ActorProps& props = *visit.player.props;
  if (props.Diamond < LatePlans::priceOfSecond) throw Refusal{RET_OTHER5_NOTENOUGHDIAMOND};
  CountClaim(visit, secondPlan, LatePlans::SharesOfSecond(props.ActorCreateTime));
  visit.Pay(VQPROPTYPE_DIAMOND, LatePlans::priceOfSecond);
  GiveReward(visit, LatePlans::giftOfSecond, reply);
}

// Some test accounts seem to have played and paid for months, so the server must seem as old.
void StartPacks(Player& player, Progress progress, int32_t now) {
  const int32_t daysOfServer = progress == Progress::Beginner ? 10 : 100;
  player.SetValue(ServerStart, now - daysOfServer * day);
  if (progress != Progress::End) return;
  player.props->Chongzhizuanshi = 100'000;  // for which he has paid so far
  player.SetValue(PaidThisMonth, 6'000);
}

}  // namespace

DoubleGain DoubleGainOf(const Visit& visit) {
  const int32_t created = visit.player.props->ActorCreateTime, opened = visit.ValueOf(ServerStart);
  const auto now = int32_t(visit.server.now());
  const int32_t days = std::min(DaysOfDoubleGain(now, opened, created), mostDaysOfDoubleGain);
  if (opened == 0 || now >= created + days * day) return {};
  return {.exp = 2, .others = IsServerYoung(now, opened) ? 1 : 2};
}

// Registers all that the server does about gifts for real money.
void AnswerPacks(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    StartPacks(player, progress, int32_t(server.now()));
  });
  server.AtNewDay([&server](Player& player) {
    RenewChests(player, server.tables, {GetTreasureType::MeiriChongzhi});
    player.props->ChongzhizuanshiDaily = 0;
  });
  server.AtNewMonth([](Player& player) {
    player.Of<OwedPacks>().count += DuePacks(player, monthly);
    player.SetValue(PaidThisMonth, 0);
    player.SetValue(MonthPacks, 0);
  });
  server.AtLogin([](Visit& visit) {
    PushChests(visit);
    MailOwedPacks(visit);
    visit.PushProps({VQPROPTYPE_CHONGZHIZUANSHI, VQPROPTYPE_CHONGZHIZUANSHIDAILY});
    visit.PushValues({PaidThisMonth, MonthPacks});
  });
  for (const Pack& pack : packs)
    server.On(&TosYueKaReward::rewardType, pack.offer.operation,
              [&pack](Visit& visit, const TosYueKaReward&, TocYueKaReward& reply) {
                ClaimPack(visit, pack, reply);
              });
  server.On(&TosYueKaReward::rewardType, RewardOp::FirstPlan, ClaimFirstPlan);
  server.On(&TosYueKaReward::rewardType, RewardOp::SecondPlan, ClaimSecondPlan);
}
