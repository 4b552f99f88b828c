#include "rules/teambosses.h"

#include <algorithm>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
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

constexpr int32_t rewardedGhosts = Paired::zhuoguittimes;  // in this half of the week

// The bosses that teams can fight now. Each dungeon has several, one after the other.
struct TeamBosses : wire::Message {
  std::vector<TocActorMultipleInstanceBossData> all;
  std::vector<PropCoupleInfo> stages;  // the present stage of each dungeon
  static const wire::Schema schema;
};
MESSAGE(TeamBosses, REP(1, all), REP(2, stages));

struct Hunter : wire::Message {
  int32_t ghost{};                      // the player's present opponent in the ghost hunt
  int32_t halfWeek{};                   // in which his rewarded ghosts were last reset
  std::vector<PropCoupleInfo> attacks;  // the time of his last attack on each dungeon's boss
  static const wire::Schema schema;
};
MESSAGE(Hunter, OPT(1, ghost), OPT(2, halfWeek), REP(3, attacks));

// Returns the value that the list has for this dungeon. It begins with 0.
int32_t& ValueFor(std::vector<PropCoupleInfo>& values, int32_t fubenID) {
  return FindOrAdd(values, &PropCoupleInfo::proType, fubenID).proNum;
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

// Replaces a boss by a new one, which computer-controlled players have already damaged.
void ReplaceBoss(GameServer& server, MultipleInstanceBossFubenInfo& boss, int32_t fubenID) {
  const int32_t stage = boss.fubenIndex;
  const int32_t monster = PointOf(server, fubenID, stage).monsteridArray.at(0);
  const int64_t full = int64_t(server.tables.monster[monster].hp);
  boss = {.fubenIndex = stage, .leftHP = full};
  // For a ghost, the client shows in which quarter of which Chinese double hour he appears.
  const int32_t doubleHour = server.dice.Draw(0, 12), quarter = server.dice.Draw(0, 4);
  boss.times = {doubleHour, quarter};
  boss.quality = stage + 1;
  for (const Player& other : BossHunters(server)) {
    const int64_t damage = full * LevelOf(other) / 10'000;  // the stronger he is, the more
    boss.rankInfos.push_back({.damage = damage,
                              .name = other.props->ActorName,
                              .actorID = other.role->ActorID,
                              .actorKey = KeyOf(server, other)});
    boss.leftHP -= damage;
  }
}

// Returns the boss that the player meets in this dungeon now. If there is none yet, it appears. The
// reference is valid until the next call, which may add a boss to the list.
MultipleInstanceBossFubenInfo& BossFor(const Player& player, GameServer& server, int32_t fubenID) {
  TeamBosses& bosses = server.World().Of<TeamBosses>();
  // In the ghost hunt, each player is at another ghost. In other dungeons, all meet the same boss.
  const int32_t stage =
      fubenID == ghostHunt ? player.Of<Hunter>().ghost : ValueFor(bosses.stages, fubenID);
  for (TocActorMultipleInstanceBossData& boss : bosses.all)
    if (boss.fubenID == fubenID && boss.info->fubenIndex == stage) return *boss.info;
  MultipleInstanceBossFubenInfo info{.fubenIndex = stage};
  ReplaceBoss(server, info, fubenID);
  bosses.all.push_back({.fubenID = fubenID, .info = info});
  return *bosses.all.back().info;
}

void Rank(std::vector<WorldBossPaiHangBangInfo>& ranking) {
  std::ranges::stable_sort(ranking, std::greater(), &WorldBossPaiHangBangInfo::damage);
  for (size_t i = 0; i < ranking.size(); ++i) ranking[i].index = int32_t(i) + 1;
}

// Counts the damage of a team, in equal parts, or of a lone player. Returns the player's part.
int64_t SplitDamage(Visit& visit, const Team& team, MultipleInstanceBossFubenInfo& boss,
                    int64_t damage) {
  const int64_t share = damage / std::max<int64_t>(1, int64_t(team.users.size()));
  const auto count = [&](const Player& player) {
    CountDamage(boss.rankInfos, {.damage = share,
                                 .name = player.props->ActorName,
                                 .actorID = player.role->ActorID,
                                 .actorKey = KeyOf(visit.server, player)});
  };
  count(visit.player);
  for (const Member& member : team.users)
    if (member.userID != visit.player.role->ActorID) count(visit.PlayerWith(member.userID));
  return share;
}

// Rewards the player for taking part in an attack, even if the boss survives: with a small share of
// the boss's reward, which depends on the player's level, but not on the damage.
TocFightReward RewardAttack(Visit& visit, const CombatPoint& point) {
  const double share = LeastShareOfReward(visit, point);
  const TocFightReward reward{.IsSuccess = true,
                              .props = ActorProps{},
                              .extraCoin = int32_t(point.coin * share),
                              .charExp1 = int32_t(point.exp * share)};
  visit.Gain(VQPROPTYPE_MONEY, reward.extraCoin);
  visit.MainCharacter().mainData->exp += reward.charExp1;
  visit.LevelUpAndPush(visit.MainCharacter());
  return reward;
}

// The player meets another ghost than before.
void MeetNextGhost(Visit& visit) {
  int32_t& ghost = visit.player.Of<Hunter>().ghost;
  const int32_t count = int32_t(StagesOf(visit.server, ghostHunt).size());
  ghost = (ghost + visit.server.dice.Draw(1, count)) % count;
}

// Call this when a boss has been killed, so that the next boss appears.
void BringNext(Visit& visit, MultipleInstanceBossFubenInfo& boss, int32_t fubenID) {
  GameServer& server = visit.server;
  if (fubenID == ghostHunt) {
    MeetNextGhost(visit);
  } else {
    int32_t& stage = ValueFor(server.World().Of<TeamBosses>().stages, fubenID);
    stage = (stage + 1) % int32_t(StagesOf(server, fubenID).size());
  }
  ReplaceBoss(server, boss, fubenID);
}

// Returns the number of the present half of the week. A new half begins on Mondays and Fridays.
int32_t HalfWeekOf(time_t now) {
  const int32_t days = DayOf(now) + 3;  // days since a Monday
  const int32_t dayOfWeek = days % 7 + 1;
  return days / 7 * 2 + (dayOfWeek >= secondResetWeekday ? 1 : 0);
}

// Rewards the player for killing a ghost. Only ten ghosts in each half of the week bring a reward.
void RewardGhost(Visit& visit, const CombatPoint& point, TocFightFuBen& run) {
  if (visit.ValueOf(rewardedGhosts) >= rewardedGhostsPerPeriod) return;
  run.fightRewards = {visit.server.RewardVictory(visit, point)};
  visit.AddToValue(rewardedGhosts);
  run.paramRewards->itemRewards = GivePrize(visit, point).itemRewards;
}

// Rewards the player for killing the boss of a dungeon, if he has an attempt left there.
void RewardBoss(Visit& visit, const CombatPoint& point, int32_t fubenID, TocFightFuBen& run) {
  const FubenData& dungeon = visit.server.tables.fubendata[fubenID];
  if (!HasAttempt(visit.player, dungeon)) return;
  run.fightRewards = {visit.server.RewardVictory(visit, point)};
  run.paramRewards->itemRewards = ClearForTeam(visit, dungeon).itemRewards;  // uses up an attempt
}

// Shows the player the boss of a dungeon. In the ghost hunt, he can also pay for another ghost.
void ShowBoss(Visit& visit, const TosActorMultipleInstanceBossData& ask,
              TocActorMultipleInstanceBossData& reply) {
  GameServer& server = visit.server;
  const FubenData* dungeon = server.tables.fubendata.Find(ask.fubenID);
  if (!dungeon || !dungeon->IsTeamBoss()) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  if (ask.brefresh && ask.fubenID == ghostHunt) {
    visit.Pay(VQPROPTYPE_DIAMOND, anotherGhostPrice);
    MeetNextGhost(visit);
  }
  MultipleInstanceBossFubenInfo info = BossFor(visit.player, server, ask.fubenID);
  Rank(info.rankInfos);
  const std::string key = KeyOf(server, visit.player);
  for (const WorldBossPaiHangBangInfo& place : info.rankInfos)
    if (place.actorKey == key) info.mydamage = place.damage;
  info.lastChallengeTime = ValueFor(visit.player.Of<Hunter>().attacks, ask.fubenID);
  reply.info = info;
}

}  // namespace

void CountDamage(std::vector<WorldBossPaiHangBangInfo>& ranking,
                 const WorldBossPaiHangBangInfo& hit) {
  const auto known =
      std::ranges::find(ranking, std::string(hit.actorKey), &WorldBossPaiHangBangInfo::actorKey);
  if (known == ranking.end()) {
    ranking.push_back(hit);
  } else {
    known->name = hit.name;  // he may have changed it
    known->damage += hit.damage;
  }
  Rank(ranking);
}

// The player attacks a dungeon's boss with his team, or alone if `team` is empty.
TocFightFuBen AttackTeamBoss(Visit& visit, const Team& team, int32_t fubenID) {
  GameServer& server = visit.server;
  MultipleInstanceBossFubenInfo& boss = BossFor(visit.player, server, fubenID);
  const CombatPoint& point = PointOf(server, fubenID, boss.fubenIndex);
  int32_t& lastAttack = ValueFor(visit.player.Of<Hunter>().attacks, fubenID);
  if (server.now() < lastAttack + RestAfterTeamBoss(fubenID)) throw Refusal{RET_BOSS_CD};
  lastAttack = int32_t(server.now());
  TocFightFuBen run{.fubenType = VQINSTANCETYPE_MULTIPLE, .fubenid = fubenID, .indexs = {0}};
  const TocFight fight = FightTogether(visit, team, point, boss.leftHP);
  run.fightInfos = {fight};
  run.failIndex = fight.IsSuccess ? -1 : 0;  // -1: no fight was lost
  const int64_t damage = DamageOf(fight, boss.leftHP);
  boss.leftHP -= damage;
  const int64_t ownDamage = SplitDamage(visit, team, boss, damage);
  visit.Count(TaskManner::DuoRenFuBenLeiJiDmg, ownDamage, fubenID);
  if (fubenID == ghostHunt) visit.Count(TaskManner::ZhuoGuiWanFaAtkGui, 1, fubenID);
  run.paramRewards = RewardAttack(visit, point);
  if (boss.leftHP > 0) return run;
  // The client expects a reward for each victory, so it gets an empty one if no other follows.
  run.fightRewards = {TocFightReward{.IsSuccess = true, .props = ActorProps{}}};
  if (fubenID == ghostHunt)
    RewardGhost(visit, point, run);
  else
    RewardBoss(visit, point, fubenID, run);
  BringNext(visit, boss, fubenID);
  return run;
}

// Registers the handlers of requests about bosses that teams fight.
void AnswerTeamBosses(GameServer& server) {
  // In each half of the week, the player's rewarded ghosts are counted from 0 again.
  server.AtNewDay([&server](Player& player) {
    const int32_t present = HalfWeekOf(server.now());
    int32_t& lastReset = player.Of<Hunter>().halfWeek;
    if (lastReset != present) player.SetValue(rewardedGhosts, 0);
    lastReset = present;
  });
  server.On(ShowBoss);
}
