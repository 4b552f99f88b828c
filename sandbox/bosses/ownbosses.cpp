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

MESSAGE(OwnBosses, REP(1, all), OPT(3, boughtFieldFights), OPT(4, boughtOwnFights));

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

// Returns whether this is one of the overlords (Zhuzai) who are only fought in a dungeon.
bool IsOfDungeon(const BossData& row) {
  constexpr int32_t firstOfDungeon = 17001;
  return row.type == BossType::Zhuzai && row.id >= firstOfDungeon;
}

// Returns the boss of this type that comes after `id`. The first one comes after the last.
int32_t Next(const CsvManager& tables, BossType type, int32_t id) {
  int32_t first = 0;
  for (const auto [each, row] : tables.bossData) {
    if (row->type != type || IsOfDungeon(*row)) continue;
    if (!first) first = each;
    if (each > id) return each;
  }
  return first;
}

// Uses up an attempt at one of the player's own bosses. The seven deadly sins cost a charm instead.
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
      if (visit.ValueOf(TreasuryTimes) < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
      return visit.AddToValue(TreasuryTimes, -1);
    case BossType::QiZongZui:
      return visit.Take(Goods::sinCharm);
    default:
      return spend(props.SelfBossAtkTimes, VQPROPTYPE_SELFBOSSATKTIMES);
  }
}

void Revive(const GameServer& server, std::vector<BossInfo>& bosses, BossType type) {
  for (BossInfo& boss : bosses)
    if (BossOf(server, boss.bossID).type == type) boss = Fresh(server, boss.bossID);
}

// The player buys an attempt at his own bosses with literary merit.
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
  const BossData& guard = BossOf(visit.server, visit.ValueOf(TreasuryBoss));
  BossInfo& boss = Find(own, &BossInfo::bossID, guard.id);
  if (boss.leftHP > 0) throw Refusal{RET_BOSS_ISALIVE};
  // param is the id of the chest that this boss guards.
  if (guard.param != ask.id) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  const GetTreasure& chest = tables.getTreasure[ask.id];
  visit.Give(ToItems(Counted(chest.inventoryIDs, chest.inventoryNums)));
  boss = Fresh(visit.server, guard.id);
  const int32_t next = Next(tables, BossType::TianDiBoss, guard.id);
  PushBosses(visit, {Find(own, &BossInfo::bossID, next)});
  visit.SetValue(TreasuryBoss, next);
  reply.id = ask.id;
}

int32_t LevelToFight(const BossData& row) {
  if (row.type == BossType::Zhuzai) return levelForOverlord;
  return row.type == BossType::SelfBoss ? row.lv : 0;
}

// Adds the special rewards for one of the seven deadly sins to what the player has won.
void RewardForSin(Visit& visit, const BossData& row, TocFightReward& won) {
  const QiZongZuiData* sin = visit.server.tables.qizongzuiData.Find(row.param);
  if (!sin) return;
  const std::vector<ItemInfo> items = ToItems(Counted(sin->ids, sin->nums));
  visit.Give(items);
  won.itemRewards.insert(won.itemRewards.end(), items.begin(), items.end());
}

// Updates one of the player's own bosses after its defeat, and adds special rewards to `won`.
void OnOwnBossBeaten(Visit& visit, const BossData& row, BossInfo& boss, TocFightReward& won) {
  boss.killerName = visit.player.props->ActorName;
  boss.deadTime = boss.lastChallengeTime;
  if (row.type == BossType::QiZongZui) RewardForSin(visit, row, won);
  if (row.type == BossType::Zhuzai) {  // it comes back at once
    boss = Fresh(visit.server, row.id);
    visit.AddToValue(OverlordWave);
  }
}

// Gives a new player his bosses, and some literary merit, with which he can buy more fights.
void BeginOwnBosses(const GameServer& server, Player& player) {
  const CsvManager& tables = server.tables;
  player.props->CurrentZhuzaiId = Next(tables, BossType::Zhuzai, 0);
  player.props->WencaiValue += 1000;
  player.SetValue(TreasuryBoss, Next(tables, BossType::TianDiBoss, 0));
  player.SetValue(SinBoss, Next(tables, BossType::QiZongZui, 0));
  for (const auto [id, row] : tables.bossData)
    if (IsOwn(row->type) && !IsOfDungeon(*row))
      player.Of<OwnBosses>().all.push_back(Fresh(server, id));
}

// Revives the player's bosses, and gives him his free fights for a new day. Bought ones are kept.
void RenewFights(const GameServer& server, Player& player) {
  constexpr int32_t freeFights = 10, overlordFights = 5, treasuryFights = 5;
  ActorProps& props = *player.props;
  OwnBosses& own = player.Of<OwnBosses>();
  FillUp(props.SelfBossAtkTimes, freeFights, own.boughtOwnFights, props.SelfBossBuyTimes);
  props.SelfBossBuyTimes = 0;  // he can buy fights again
  props.ZhuzaiTiaozhanTimes = overlordFights;
  player.SetValue(TreasuryTimes, treasuryFights);
  Revive(server, own.all, BossType::SelfBoss);
}

// Each month another boss of the seven deadly sins appears.
void BringNextSin(const GameServer& server, Player& player) {
  Revive(server, player.Of<OwnBosses>().all, BossType::QiZongZui);
  if (const int32_t sin = player.ValueOf(SinBoss))
    player.SetValue(SinBoss, Next(server.tables, BossType::QiZongZui, sin));
}

}  // namespace

bool IsOwn(BossType type) {
  using enum BossType;
  return type == SelfBoss || type == Zhuzai || type == TianDiBoss || type == QiZongZui;
}

// The player attacks one of his own bosses, whom nobody else can attack.
void FightOwn(Visit& visit, const BossData& row, TocChallengeBoss& reply) {
  BossInfo& boss =
      Find(visit.player.Of<OwnBosses>().all, &BossInfo::bossID, row.id, RET_BOSS_CANNOTFIND);
  if (boss.leftHP < 1) throw Refusal{RET_BOSS_ISDIE};
  if (LevelOf(visit.player) < LevelToFight(row) || visit.player.props->JingjieLevel < row.jingJieLv)
    throw Refusal{beyondHisReach};
  SpendOwnAttempt(visit, row);
  BossFight fight = AttackBoss(visit, row, boss.leftHP);
  boss.leftHP -= fight.damage;
  boss.lastChallengeTime = int32_t(visit.server.now());
  if (fight.record.IsSuccess) OnOwnBossBeaten(visit, row, boss, fight.won);
  PushBosses(visit, {boss});
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  reply.canyuRewards = std::move(fight.forTakingPart);
}

// Registers all that the server does about bosses whom only the player himself can attack.
void AnswerOwnBosses(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) { BeginOwnBosses(server, player); });
  server.AtNewDay([&server](Player& player) { RenewFights(server, player); });
  server.AtNewMonth([&server](Player& player) { BringNextSin(server, player); });
  server.AtLogin([](Visit& visit) {
    PushBosses(visit, visit.player.Of<OwnBosses>().all);
    visit.PushProps({VQPROPTYPE_SELFBOSSATKTIMES, VQPROPTYPE_SELFBOSSBUYTIMES,
                     VQPROPTYPE_ZHUZAIBOSSATKTIMES, VQPROPTYPE_CURZHUZAIBOSSID,
                     VQPROPTYPE_WENCAIVALUE});
    visit.PushValues({TreasuryBoss, TreasuryTimes, OverlordWave, SinBoss});
  });
  server.On(Buy);
  const auto isOfTreasury = [&tables = server.tables](const TosOpBox& ask) {
    const GetTreasure* chest = tables.getTreasure.Find(ask.id);
    return chest && chest->getTreaSureType == GetTreasureType::TianDiBaoKu;
  };
  server.On(isOfTreasury, OpenTreasury);
}
