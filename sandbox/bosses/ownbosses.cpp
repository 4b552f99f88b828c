#include "rules/ownbosses.h"

#include "config/boss.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/inscription.h"
#include "config/vip.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "sandbox/attempts.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/parts.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;

MESSAGE(OwnBosses, REP(1, all), OPT(3, keptInField), OPT(4, keptOfOwn));

namespace {

enum Pair {
  TreasuryBoss = Paired::tiandiBaoKuID,
  TreasuryTimes = Paired::tiandiBaoKuBossTimes,
  OverlordWave = Paired::zhuzaiWave,
  SinBoss = Paired::qizongzuiBossID
};

BossInfo Fresh(const GameServer& server, int32_t id) {
  const int64_t full = FullHp(server, BossOf(server, id));
  return {.bossID = id, .leftHP = full, .maxHP = full};
}

// Returns the boss of this type that comes after `id`. After the last boss, it starts again with
// the first one. Leaves out bosses of the type Zhuzai from 17001 on, because they are only fought
// in a dungeon.
int32_t Next(const CsvManager& tables, BossType type, int32_t id) {
  int32_t first = 0;
  for (const auto [each, row] : tables.bossData) {
    if (row->type != type || (type == BossType::Zhuzai && each >= 17001)) continue;
    if (!first) first = each;
    if (each > id) return each;
  }
  return first;
}

std::vector<ItemInfo> Items(const std::vector<int32_t>& ids, const std::vector<int32_t>& counts) {
  std::vector<ItemInfo> items;
  for (const auto& [id, count] : Counted(ids, counts)) items.push_back({.id = id, .count = count});
  return items;
}

void SpendOwnAttempt(Visit& visit, const BossData& row) {
  ActorProps& props = *visit.player.props;
  const auto spend = [&](int32_t& times, CmdPropType type) {
    if (times < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
    --times;
    visit.PushProps({type});
  };
  switch (row.type) {
    case BossType::Zhuzai:
      return spend(props.ZhuzaiTiaozhanTimes, VQPROPTYPE_ZHUZAIBOSSATKTIMES);
    case BossType::TianDiBoss:
      if (visit.Pair(TreasuryTimes) < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
      return visit.AddToPair(TreasuryTimes, -1);
    case BossType::QiZongZui:
      return visit.Take(Goods::sinCharm);
    default:
      return spend(props.SelfBossAtkTimes, VQPROPTYPE_SELFBOSSATKTIMES);
  }
}

void Revive(GameServer& server, std::vector<BossInfo>& bosses, BossType type) {
  for (BossInfo& boss : bosses)
    if (BossOf(server, boss.bossID).type == type) boss = Fresh(server, boss.bossID);
}

void Buy(Visit& visit, const TosBuySingleBossTimes&, TocBuySingleBossTimes&) {
  ActorProps& props = *visit.player.props;
  if (props.SelfBossBuyTimes >= ownBossFightsToBuy) throw Refusal{RET_BOSS_BUYCHALLENGETIMESLIMIT};
  visit.Pay(VQPROPTYPE_WENCAIVALUE, ownBossFightPrice);
  ++props.SelfBossBuyTimes;
  ++props.SelfBossAtkTimes;
  visit.PushProps({VQPROPTYPE_SELFBOSSATKTIMES, VQPROPTYPE_SELFBOSSBUYTIMES});
}

// Opens the treasury's chest if its guard is defeated. Another boss becomes the new guard.
void OpenTreasury(Visit& visit, const TosOpBox& ask, TocOpBox& reply) {
  const CsvManager& tables = visit.server.tables;
  std::vector<BossInfo>& own = visit.player.Of<OwnBosses>().all;
  const BossData& guard = BossOf(visit.server, visit.Pair(TreasuryBoss));
  BossInfo& boss = Find(own, &BossInfo::bossID, guard.id);
  if (boss.leftHP > 0) throw Refusal{RET_BOSS_ISALIVE};
  if (guard.param != ask.id) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  const GetTreasure& chest = tables.getTreasure[ask.id];
  visit.Give(Items(chest.inventoryIDs, chest.inventoryNums));
  boss = Fresh(visit.server, guard.id);
  const int32_t next = Next(tables, BossType::TianDiBoss, guard.id);
  PushBosses(visit, {Find(own, &BossInfo::bossID, next)});
  visit.SetPair(TreasuryBoss, next);
  reply.id = ask.id;
}

}  // namespace

bool IsOwn(BossType type) {
  using enum BossType;
  return type == SelfBoss || type == Zhuzai || type == TianDiBoss || type == QiZongZui;
}

void FightOwn(Visit& visit, const BossData& row, TocChallengeBoss& reply) {
  GameServer& server = visit.server;
  BossInfo& boss =
      Find(visit.player.Of<OwnBosses>().all, &BossInfo::bossID, row.id, RET_BOSS_CANNOTFIND);
  if (boss.leftHP < 1) throw Refusal{RET_BOSS_ISDIE};
  const int32_t least = row.type == BossType::Zhuzai     ? levelForOverlord
                        : row.type == BossType::SelfBoss ? row.lv
                                                         : 0;
  if (LevelOf(visit.player) < least || visit.player.props->JingjieLevel < row.jingJieLv)
    throw Refusal{beyondHisReach};
  SpendOwnAttempt(visit, row);
  BossFight fight = AttackBoss(visit, row, boss.leftHP);
  boss.leftHP = fight.record.IsSuccess ? 0 : std::max<int64_t>(boss.leftHP - fight.damage, 1);
  boss.lastChallengeTime = int32_t(server.now());
  if (boss.leftHP < 1) {
    boss.killerName = visit.player.props->ActorName;
    boss.deadTime = boss.lastChallengeTime;
    if (const QiZongZuiData* sin = row.type == BossType::QiZongZui
                                       ? server.tables.qizongzuiData.Find(row.param)
                                       : nullptr) {
      const std::vector<ItemInfo> items = Items(sin->ids, sin->nums);
      visit.Give(items);
      fight.won.itemRewards.insert(fight.won.itemRewards.end(), items.begin(), items.end());
    }
    if (row.type == BossType::Zhuzai) {  // it comes back at once
      boss = Fresh(server, row.id);
      visit.AddToPair(OverlordWave);
    }
  }
  PushBosses(visit, {boss});
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  reply.canyuRewards = std::move(fight.taking);
}

void AnswerOwnBosses(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&](Player& player, Progress) {
    player.props->CurrentZhuzaiId = Next(tables, BossType::Zhuzai, 0);
    player.props->WencaiValue += 1000;
    player.SetPair(TreasuryBoss, Next(tables, BossType::TianDiBoss, 0));
    player.SetPair(SinBoss, Next(tables, BossType::QiZongZui, 0));
    std::vector<BossInfo>& all = player.Of<OwnBosses>().all;
    for (const auto [id, row] : tables.bossData)
      if (IsOwn(row->type) && id < 17001) all.push_back(Fresh(server, id));
    for (const auto [id, row] : tables.bossData)
      if (row->type == BossType::QiZongZui) all.push_back(Fresh(server, id));
  });
  server.AtNewDay([&](Player& player) {
    ActorProps& props = *player.props;
    OwnBosses& own = player.Of<OwnBosses>();
    FillUp(props.SelfBossAtkTimes, 10, own.keptOfOwn, std::exchange(props.SelfBossBuyTimes, 0));
    props.ZhuzaiTiaozhanTimes = 5;
    player.SetPair(TreasuryTimes, 5);
    Revive(server, own.all, BossType::SelfBoss);
  });
  // Each month another boss of the seven deadly sins appears.
  server.AtNewMonth([&](Player& player) {
    Revive(server, player.Of<OwnBosses>().all, BossType::QiZongZui);
    if (const int32_t sin = player.Pair(SinBoss))
      player.SetPair(SinBoss, Next(tables, BossType::QiZongZui, sin));
  });
  server.AtLogin([](Visit& visit) {
    PushBosses(visit, visit.player.Of<OwnBosses>().all);
    visit.PushProps({VQPROPTYPE_SELFBOSSATKTIMES, VQPROPTYPE_SELFBOSSBUYTIMES,
                     VQPROPTYPE_ZHUZAIBOSSATKTIMES, VQPROPTYPE_CURZHUZAIBOSSID,
                     VQPROPTYPE_WENCAIVALUE});
    visit.PushPairs({TreasuryBoss, TreasuryTimes, OverlordWave, SinBoss});
  });

  server.On(Buy);
  const auto isOfTreasury = [&](const TosOpBox& ask) {
    const GetTreasure* chest = tables.getTreasure.Find(ask.id);
    return chest && chest->getTreaSureType == GetTreasureType::TianDiBaoKu;
  };
  server.On(isOfTreasury, true, OpenTreasury);
}
