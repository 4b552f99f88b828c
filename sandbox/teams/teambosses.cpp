#include "rules/teambosses.h"

#include <algorithm>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "rules/days.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/dungeons/dungeons.h"
#include "sandbox/dungeons/sweeps.h"
#include "sandbox/pairs.h"
#include "sandbox/social/others.h"
#include "sandbox/teams/teams.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t hunts = Paired::zhuoguittimes;

// The bosses that teams can fight now. Each dungeon has several, one after the other.
struct TeamBosses : wire::Message {
  std::vector<TocActorMultipleInstanceBossData> all;
  std::vector<PropCoupleInfo> stages;  // the present stage of each dungeon
  static const wire::Schema schema;
};
MESSAGE(TeamBosses, REP(1, all), REP(2, stages));

// `ghost` is the player's present opponent in the ghost hunt. The server resets the hunt twice a
// week, and `period` is the number of the half week in which it last did so. `attacks` holds the
// time of the player's last attack on the boss of each dungeon.
struct Hunter : wire::Message {
  int32_t ghost{}, period{};
  std::vector<PropCoupleInfo> attacks;
  static const wire::Schema schema;
};
MESSAGE(Hunter, OPT(1, ghost), OPT(2, period), REP(3, attacks));

int32_t& ValueIn(std::vector<PropCoupleInfo>& pairs, int32_t type) {
  for (PropCoupleInfo& pair : pairs)
    if (pair.proType == type) return pair.proNum;
  return pairs.emplace_back(PropCoupleInfo{.proType = type}).proNum;
}

const std::vector<int32_t>& StagesOf(const GameServer& server, int32_t fubenID) {
  const FubenData* dungeon = server.tables.fubendata.Find(fubenID);
  const MapData* map = dungeon ? server.tables.mapData.Find(dungeon->mapid) : nullptr;
  if (!map || map->combatPointIDs.empty()) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  return map->combatPointIDs;
}

const CombatPoint& PointOf(const GameServer& server, int32_t fubenID, int32_t stage) {
  return server.tables.combatPoint[StagesOf(server, fubenID).at(size_t(stage))];
}

int64_t FullHp(const GameServer& server, int32_t fubenID, int32_t stage) {
  return int64_t(server.tables.monster[PointOf(server, fubenID, stage).monsteridArray.at(0)].hp);
}

// Replaces a boss by a new one, which computer-controlled players have already damaged.
void Begin(GameServer& server, MultipleInstanceBossFubenInfo& boss, int32_t fubenID) {
  const int32_t stage = boss.fubenIndex;
  const int64_t full = FullHp(server, fubenID, stage);
  boss = {.fubenIndex = stage, .leftHP = full};
  boss.times = {server.dice.Draw(0, 12), server.dice.Draw(0, 4)};
  boss.quality = stage + 1;
  for (const Player& other : BossHunters(server)) {
    const int64_t damage = full * LevelOf(other) / 10'000;
    boss.rankInfos.push_back({.damage = damage,
                              .name = other.props->ActorName,
                              .actorID = other.role->ActorID,
                              .actorKey = KeyOf(server, other)});
    boss.leftHP -= damage;
  }
}

int32_t StageFor(const Player& player, GameServer& server, int32_t fubenID) {
  return fubenID == ghostHunt ? player.Of<Hunter>().ghost
                              : ValueIn(server.World().Of<TeamBosses>().stages, fubenID);
}

MultipleInstanceBossFubenInfo& BossFor(const Player& player, GameServer& server, int32_t fubenID) {
  const int32_t stage = StageFor(player, server, fubenID);
  std::vector<TocActorMultipleInstanceBossData>& all = server.World().Of<TeamBosses>().all;
  for (TocActorMultipleInstanceBossData& boss : all)
    if (boss.fubenID == fubenID && boss.info->fubenIndex == stage) return *boss.info;
  MultipleInstanceBossFubenInfo info{.fubenIndex = stage};
  Begin(server, info, fubenID);
  return *all.emplace_back(TocActorMultipleInstanceBossData{.fubenID = fubenID, .info = info}).info;
}

void Rank(std::vector<WorldBossPaiHangBangInfo>& places) {
  std::ranges::stable_sort(places, std::greater(), &WorldBossPaiHangBangInfo::damage);
  for (size_t i = 0; i < places.size(); ++i) places[i].index = int32_t(i) + 1;
}

void Credit(GameServer& server, MultipleInstanceBossFubenInfo& boss, const Player& player,
            int64_t damage) {
  const std::string key = KeyOf(server, player);
  const auto known = std::ranges::find(boss.rankInfos, key, &WorldBossPaiHangBangInfo::actorKey);
  if (known != boss.rankInfos.end())
    known->damage += damage;
  else
    boss.rankInfos.push_back({.damage = damage,
                              .name = player.props->ActorName,
                              .actorID = player.role->ActorID,
                              .actorKey = key});
  Rank(boss.rankInfos);
}

void FaceAnother(Visit& visit) {
  int32_t& ghost = visit.player.Of<Hunter>().ghost;
  const int32_t count = int32_t(StagesOf(visit.server, ghostHunt).size());
  ghost = (ghost + visit.server.dice.Draw(1, count)) % count;
}

// Call this when a boss has been killed, so that the next boss appears.
void Fall(Visit& visit, MultipleInstanceBossFubenInfo& boss, int32_t fubenID) {
  GameServer& server = visit.server;
  if (fubenID == ghostHunt) {
    FaceAnother(visit);
  } else {
    int32_t& stage = ValueIn(server.World().Of<TeamBosses>().stages, fubenID);
    stage = (stage + 1) % int32_t(StagesOf(server, fubenID).size());
  }
  Begin(server, boss, fubenID);
}

int32_t PeriodOf(time_t now) {
  const int32_t days = DayOf(now) + 3;  // days since a Monday
  return days / 7 * 2 + (days % 7 + 1 >= ghostsAnewOn);
}

}  // namespace

TocFightFuBen AttackTeamBoss(Visit& visit, const Team& team, int32_t fubenID) {
  GameServer& server = visit.server;
  MultipleInstanceBossFubenInfo& boss = BossFor(visit.player, server, fubenID);
  const CombatPoint& point = PointOf(server, fubenID, boss.fubenIndex);
  const int32_t now = int32_t(server.now());
  int32_t& last = ValueIn(visit.player.Of<Hunter>().attacks, fubenID);
  if (now < last + RestAfterTeamBoss(fubenID)) throw Refusal{RET_BOSS_CD};
  last = now;

  TocFightFuBen run{.fubenType = VQINSTANCETYPE_MULTIPLE, .fubenid = fubenID, .indexs = {0}};
  const TocFight fight = FightTogether(visit, team, point, boss.leftHP);
  run.fightInfos = {fight};
  run.failIndex = fight.IsSuccess ? -1 : 0;
  const int64_t damage = DamageOf(fight, boss.leftHP);
  boss.leftHP -= damage;
  const int64_t share = damage / std::max<int64_t>(1, int64_t(team.users.size()));
  Credit(server, boss, visit.player, share);
  for (const Member& member : team.users)
    if (member.userID != visit.player.role->ActorID)
      Credit(server, boss, visit.PlayerWith(member.userID), share);
  visit.Count(TaskManner::DuoRenFuBenLeiJiDmg, share, fubenID);
  if (fubenID == ghostHunt) visit.Count(TaskManner::ZhuoGuiWanFaAtkGui, 1, fubenID);

  const double least = ShareOfTaking(visit, point);
  run.paramRewards = TocFightReward{.IsSuccess = true,
                                    .props = ActorProps{},
                                    .extraCoin = int32_t(point.coin * least),
                                    .charExp1 = int32_t(point.exp * least)};
  visit.Gain(VQPROPTYPE_MONEY, run.paramRewards->extraCoin);
  visit.Character(1).mainData->exp += run.paramRewards->charExp1;
  visit.PushExp(visit.Character(1));
  if (boss.leftHP > 0) return run;
  // If the player has no attempts left, he can still help to kill the boss, but gets no reward for
  // the kill.
  const FubenData& dungeon = server.tables.fubendata[fubenID];
  const bool isGhost = fubenID == ghostHunt;
  const bool isPaid =
      isGhost ? visit.Pair(hunts) < ghostsOfPeriod : HasAttempt(visit.player, dungeon);
  run.fightRewards = {isPaid ? server.Pay(visit, point)
                             : TocFightReward{.IsSuccess = true, .props = ActorProps{}}};
  if (isPaid) {
    if (isGhost) visit.AddToPair(hunts);
    run.paramRewards->itemRewards =
        (isGhost ? GivePrize(visit, point) : ClearForTeam(visit, dungeon)).itemRewards;
  }
  Fall(visit, boss, fubenID);
  return run;
}

void AnswerTeamBosses(GameServer& server) {
  server.AtNewDay([&server](Player& player) {
    const int32_t period = PeriodOf(server.now());
    if (std::exchange(player.Of<Hunter>().period, period) != period) player.SetPair(hunts, 0);
  });
  server.On([&server](Visit& visit, const TosActorMultipleInstanceBossData& ask,
                      TocActorMultipleInstanceBossData& reply) {
    const FubenData* dungeon = server.tables.fubendata.Find(ask.fubenID);
    if (!dungeon || !dungeon->IsTeamBoss()) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
    if (ask.brefresh && ask.fubenID == ghostHunt) {
      visit.Pay(VQPROPTYPE_DIAMOND, anotherGhostPrice);
      FaceAnother(visit);
    }
    MultipleInstanceBossFubenInfo info = BossFor(visit.player, server, ask.fubenID);
    Rank(info.rankInfos);
    const auto own = std::ranges::find(info.rankInfos, KeyOf(server, visit.player),
                                       &WorldBossPaiHangBangInfo::actorKey);
    info.mydamage = own == info.rankInfos.end() ? 0 : own->damage;
    info.lastChallengeTime = ValueIn(visit.player.Of<Hunter>().attacks, ask.fubenID);
    reply.info = info;
  });
}
