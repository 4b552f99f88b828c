/*
 * Registers the daily sign-in, whose handlers share a flag and a streak in the player's props:
 * signing in sets the flag and lengthens the streak, and a new day clears the flag and, if it
 * wasn't set, the streak too.
 */
#include "protocol/welfare.h"

#include "config/taskrows.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Items { Pill = 1101, LowStone = 201, HighStone = 203 };

// Thicker with each day in a row, up to a week.
std::vector<ItemInfo> SignInReward(int32_t streak) {
  // A streak of 3 brings 4 pills and 3 low stones; from 7 on it stays at 8 pills, 7 low stones and
  // a high stone.
  const int32_t days = std::min(streak, 7);
  std::vector<ItemInfo> reward{{.id = Pill, .count = 1 + days}, {.id = LowStone, .count = days}};
  if (days == 7) reward.push_back({.id = HighStone, .count = 1});
  return reward;
}

}  // namespace

void AnswerWelfare(GameServer& server) {
  server.AtNewDay([](Player& player) {
    // Reads the flag before the next line clears it; the other way round, no streak would outlast
    // a day.
    if (!player.props->IsTodayQiandao) player.props->LianxuqiandaoDays = 0;
    player.props->IsTodayQiandao = false;
  });
  server.AtLogin([](Visit& visit) {
    visit.PushProps({VQPROPTYPE_LIANXUQIANDAO, VQPROPTYPE_LEIJIQIANDAO, VQPROPTYPE_ISTODAYQIANDAO});
  });

  server.On([](Visit& visit, const TosQianDao&, TocQianDao& reply) {
    ActorProps& props = *visit.player.props;
    // Refuses before anything changes, so a second request brings nothing.
    if (props.IsTodayQiandao) throw Refusal{};
    props.IsTodayQiandao = true;
    ++props.LeijiqiandaoDays;
    reply.itemRewards = SignInReward(++props.LianxuqiandaoDays);
    visit.PushProps({VQPROPTYPE_LIANXUQIANDAO, VQPROPTYPE_LEIJIQIANDAO, VQPROPTYPE_ISTODAYQIANDAO});
    visit.Give(reply.itemRewards);
    visit.Count(TaskManner::Qiandao);
  });
}
