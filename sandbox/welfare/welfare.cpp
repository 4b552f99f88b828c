#include "protocol/welfare.h"

#include "config/taskrows.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "rules/chests.h"
#include "rules/films.h"
#include "rules/goods.h"
#include "rules/sharing.h"
#include "rules/wheel.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"
#include "sandbox/social/mails.h"
#include "sandbox/welfare/chests.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t qiPill = 1101;
enum Pairs { FilmsToday = Paired::rewardViewMediaTimes };

struct SignIn : wire::Message {
  int32_t last{};  // the day of the last sign-in
  static const wire::Schema schema;
};
MESSAGE(SignIn, OPT(1, last));

// Returns the reward for signing in. It grows during the first week without a break.
std::vector<ItemInfo> SignInReward(int32_t streak) {
  constexpr int32_t week = 7;
  const int32_t days = std::min(streak, week);
  std::vector<ItemInfo> reward{{.id = qiPill, .count = 1 + days},
                               {.id = Goods::lowStone, .count = days}};
  if (days == week) reward.push_back({.id = Goods::highStone, .count = 1});
  return reward;
}

// Turns the wheel of fortune, which mostly brings more spirit stones than it costs.
void TurnWheel(Visit& visit, const TosZhuanPan&, TocZhuanPan& reply) {
  int32_t& turns = visit.player.props->ZhuanpanIndex;
  if (turns < 0 || turns >= std::ssize(wheelPrices)) throw Refusal{RET_FAIL};
  reply.cost = wheelPrices[turns];
  visit.Pay(VQPROPTYPE_DIAMOND, reply.cost);
  ++turns;
  const int32_t percentWon = visit.server.dice.Draw(80, 300);
  reply.GetDiamond = int32_t(int64_t{reply.cost} * percentWon / 100);
  visit.player.props->Diamond += reply.GetDiamond;
  visit.player.props->FinalZhuanpanNum = reply.GetDiamond;  // the client hears it at the next login
  visit.PushProps({VQPROPTYPE_DIAMOND, VQPROPTYPE_ZHUANPANINDEX});
}

// Uses a card that lets the player turn the wheel from the first price on again.
void ResetWheel(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  constexpr int32_t canTurnAnyway = 1644;  // the error code if the wheel has its first price
  int32_t& turns = visit.player.props->ZhuanpanIndex;
  if (!turns) throw Refusal{canTurnAnyway};
  visit.TakeFrom(ask.index);
  turns = 0;
  visit.PushProps({VQPROPTYPE_ZHUANPANINDEX});
}

void SignInToday(Visit& visit, const TosQianDao&, TocQianDao& reply) {
  ActorProps& props = *visit.player.props;
  if (props.IsTodayQiandao) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
  props.IsTodayQiandao = true;
  visit.player.Of<SignIn>().last = visit.player.today;
  ++props.LeijiqiandaoDays;
  ++props.LianxuqiandaoDays;
  reply.itemRewards = SignInReward(props.LianxuqiandaoDays);
  visit.PushProps({VQPROPTYPE_LIANXUQIANDAO, VQPROPTYPE_LEIJIQIANDAO, VQPROPTYPE_ISTODAYQIANDAO});
  visit.Give(reply.itemRewards);
  visit.Count(TaskManner::Qiandao);
}

// Rewards the player for telling others about the game, once a day.
void RewardSharing(Visit& visit, const TosRewardShare&, TocRewardShare& reply) {
  int32_t& hasShared = visit.player.props->RewardShareFlag;
  if (hasShared) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
  hasShared = 1;
  visit.PushProps({VQPROPTYPE_REWARDSHAREFLAG});
  reply.items = ToItems(forSharing);
  visit.Give(reply.items);
}

void RewardFilm(Visit& visit, const TosRewardViewMedia&, TocRewardViewMedia&) {
  if (visit.ValueOf(FilmsToday) >= filmsADay) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
  visit.AddToValue(FilmsToday);
  SendMail(visit, "观影谢礼", "多谢道友静心看完，区区灵石，聊表谢意。",
           {{.id = Goods::spiritStone, .count = 20}});
}

}  // namespace

// Registers all that the server does about daily rewards.
void AnswerWelfare(GameServer& server) {
  // A new player's first login day is already counted, but AtNewDay below counts it again.
  server.AtStart([](Player& player, Progress) { --player.props->LeijidengluDays; });
  server.AtNewDay([&server](Player& player) {
    int32_t& loginDays = player.props->LeijidengluDays;
    // Sends him the gift that he can no longer claim.
    MailLoginChest(player, server.tables, loginDays - loginGiftLasts);
    ++loginDays;
    player.props->RewardShareFlag = 0;
    player.SetValue(FilmsToday, 0);
    const bool hasMissedADay = player.Of<SignIn>().last != player.today - 1;
    if (hasMissedADay) player.props->LianxuqiandaoDays = 0;
    player.props->IsTodayQiandao = false;
  });
  server.AtLogin([](Visit& visit) {
    visit.PushProps({VQPROPTYPE_LIANXUQIANDAO, VQPROPTYPE_LEIJIQIANDAO, VQPROPTYPE_ISTODAYQIANDAO,
                     VQPROPTYPE_LEIJIDENGLUDAYS, VQPROPTYPE_ZHUANPANINDEX,
                     VQPROPTYPE_REWARDSHAREFLAG});
    visit.PushValues({FilmsToday});
  });
  server.On(SignInToday);
  server.On(TurnWheel);
  server.On(&TosUsePackageItem::configID, Goods::wheelCard, ResetWheel);
  server.On(RewardSharing);
  server.On(RewardFilm);
}
