#include "rules/fieldbosses.h"

#include "config/boss.h"
#include "config/csvmanager.h"
#include "protocol/bag.h"
#include "protocol/ids.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "rules/titles.h"
#include "sandbox/attempts.h"
#include "sandbox/bosses/parts.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/pairs.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Uses up an attempt at a field boss or, if the player has none left, a charm.
void SpendFieldAttempt(Visit& visit) {
  int32_t& times = visit.player.props->YeWaiBossTiaoZhanTimes;
  if (times < 1) {
    for (const int32_t charm : {Goods::fieldCharm, Goods::challengeCharm})
      if (CountOf(visit, charm) > 0) return visit.Take(charm);
    throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
  }
  --times;
  visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES});
}

// The player buys attempts at field bosses.
void Buy(Visit& visit, const TosBuyYeWaiBossTimes& ask, TocBuyYeWaiBossTimes&) {
  ActorProps& props = *visit.player.props;
  const int32_t mostPerDay =
      FieldFightsToBuy(props.YuekaLeftDays > 0, visit.ValueOf(Paired::xianyuanKaFlag) == 1,
                       HasTitle(visit.player, Title::guestOfFate));
  if (ask.times < 1 || props.YeWaiBossBuyTimes + ask.times > mostPerDay)
    throw Refusal{RET_BOSS_BUYCHALLENGETIMESLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, int64_t{fieldFightPrice} * ask.times);
  props.YeWaiBossBuyTimes += ask.times;
  props.YeWaiBossTiaoZhanTimes += ask.times;
  visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES, VQPROPTYPE_YEWAIBOSSBUYTIMES});
}

// Uses items that allow more fights against field bosses. These count as bought fights.
void AddFightsForCards(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  visit.TakeFrom(ask.index, ask.count);
  visit.player.props->YeWaiBossTiaoZhanTimes += ask.count;
  visit.player.Of<OwnBosses>().boughtFieldFights += ask.count;
  visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES});
}

// Gives the player his free fights for a new day. He keeps bought fights that he hasn't used.
void RenewFieldFights(Player& player) {
  constexpr int32_t freeFights = 5;
  int32_t& bought = player.Of<OwnBosses>().boughtFieldFights;
  bought += std::exchange(player.props->YeWaiBossBuyTimes, 0);
  // Reduces `bought` to those that are left, and adds the free ones to them.
  FillUp(player.props->YeWaiBossTiaoZhanTimes, freeFights, bought);
}

std::vector<BossInfo> Infos(const Visit& visit, const std::vector<int32_t>& ids) {
  std::vector<BossInfo> infos;
  for (const int32_t id : ids) infos.push_back(SharedBossFor(visit.server, visit.player, id));
  return infos;
}

}  // namespace

void EnterField(Visit& visit, const BossData& row, bool isFirst) {
  if (!IsFieldBossFor(row, LevelOf(visit.player), visit.player.props->JingjieLevel))
    throw Refusal{beyondHisReach};
  if (isFirst) SpendFieldAttempt(visit);
}

// Registers all that the server does about field bosses.
void AnswerFieldBosses(GameServer& server) {
  server.AtNewDay(RenewFieldFights);
  server.AtLogin([](Visit& visit) {
    PushBosses(visit, Infos(visit, visit.server.tables.yewaiBossIDList));
    visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES, VQPROPTYPE_YEWAIBOSSBUYTIMES});
  });
  server.On([](Visit& visit, const TosUpdateYeWaiBossInfo& ask, TocUpdateYeWaiBossInfo& reply) {
    reply.infos = Infos(visit, ask.ids);
  });
  server.On([](Visit& visit, const TosUpdateYeWaiBossRank& ask, TocUpdateYeWaiBossRank& reply) {
    const Hitters& hitters = HittersOf(visit, ask.bossid);
    reply.infos = hitters.Ranked();
    reply.Minedamage = hitters.Of(visit.player.role->ActorID);
  });
  server.On(Buy);
  server.On(&TosUsePackageItem::configID, Goods::wildCard, AddFightsForCards);
}
