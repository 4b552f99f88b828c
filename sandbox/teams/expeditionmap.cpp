// A team's way through a ruin, past bosses and formation eyes (positions to occupy).

#include <algorithm>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/ruinsrows.h"
#include "config/taskrows.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "rules/expeditions.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/social/others.h"
#include "sandbox/social/people.h"
#include "sandbox/teams/expeditions.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

using namespace PointKind;

// Takes the team to the next place. Each third of the way earns the captain a reward.
void MoveOn(Visit& visit, Team& team, int32_t index) {
  const YiJiTanXianData& ruin = RuinWith(visit.server, team.fubenID);
  team.curPoint = index + 1;
  if (team.leaderKey != KeyOf(visit.server, visit.player)) return;
  CastleYiJiInfo& progress = ProgressOf(visit.player, ruin);
  constexpr int32_t steps = std::size(rewardsOfCaptain);
  const int32_t step = team.curPoint * steps / ruin.Tail(), before = index * steps / ruin.Tail();
  if (step == before || step <= progress.leaderStep) return;
  // `progress` is reset every morning, and the captain then gets his unclaimed rewards by mail. If
  // this has happened during the journey, `progress` is more than one step behind the team. The
  // rewards for the earlier steps are then marked as claimed.
  if (step > progress.leaderStep + 1) progress.leaderRewardStep = step - 1;
  progress.leaderStep = step;
  TellProgress(visit, ruin);
}

// Sends the player an event of his team's journey. The latest events are also saved, because
// messages about the whole team contain them.
void TellEvent(Visit& visit, Team& team, const RoomYiJiEvent& event) {
  constexpr size_t most = 50;
  if (team.events.size() >= most) team.events.erase(team.events.begin());
  team.events.push_back(event);
  Tell(visit, team, TeamPart::Events, {event});
}

void TakeEye(Visit& visit, Expedition& expedition, const Member& member) {
  Team& team = *expedition.team;
  const int32_t index = team.curPoint;
  expedition.points.at(size_t(index)).zhenyanPlayerKey = member.actorKey;
  MoveOn(visit, team, index);
  TellEvent(visit, team,
            {.eventType = ExpeditionEvent::TakeEye,
             .actorKey = member.actorKey,
             .param1 = index,
             .actorName = member.name});
  Tell(visit, team, TeamPart::Header);
}

bool IsOver(const GameServer& server, const Expedition& expedition) {
  return expedition.team->curPoint >= std::ssize(expedition.points) ||
         expedition.team->startTime < 1 ||
         !server.tables.yiJiTanXianDatas.Find(expedition.team->fubenID);
}

void Hit(Visit& visit, Expedition& expedition, Member& member, int64_t damage) {
  Team& team = *expedition.team;
  const int32_t index = team.curPoint;
  MultipleInstanceYiJiPointInfo& point = expedition.points.at(size_t(index));
  MultipleInstanceBossFubenInfo& boss = *point.bossInfo;
  damage = std::min(damage, boss.leftHP);
  boss.leftHP -= damage;
  member.dmg += damage;
  team.dmg += damage;
  auto& places = boss.rankInfos;
  auto own = std::ranges::find(places, member.actorKey, &WorldBossPaiHangBangInfo::actorKey);
  if (own == places.end())
    own = places.insert(
        own, {.name = member.name, .actorID = member.userID, .actorKey = member.actorKey});
  own->damage += damage;
  std::ranges::stable_sort(places, std::greater(), &WorldBossPaiHangBangInfo::damage);
  for (size_t i = 0; i < places.size(); ++i) places[i].index = int32_t(i) + 1;
  if (boss.leftHP < 1) {
    boss.killerName = member.name;
    if (PointOf(visit.server, team, index).type == GuardedEye)
      point.zhenyanPlayerKey = member.actorKey;
    MoveOn(visit, team, index);
  }
  TellEvent(visit, team,
            {.eventType = ExpeditionEvent::Attack,
             .actorKey = member.actorKey,
             .param1 = index,
             .dmg = damage,
             .actorName = member.name,
             .leftHp = boss.leftHP});
  Tell(visit, team, TeamPart::Users);
  Tell(visit, team, TeamPart::Header);
  if (IsOver(visit.server, expedition)) return;
  // A place without a boss is called an Eye. Usually, a member of the team occupies it by tapping
  // it on the map. If its `rate` is positive, the map doesn't show it yet, so the player who has
  // defeated the previous boss occupies it immediately.
  const YiJiPointData& next = PointOf(visit.server, team, team.curPoint);
  if (next.type == Eye && next.rate > 0) TakeEye(visit, expedition, member);
}

// Returns a place on the team's route, with this player's own rewards and damage.
MultipleInstanceYiJiPointInfo See(const Player& player, const Expedition& expedition, int32_t index,
                                  const std::string& key) {
  MultipleInstanceYiJiPointInfo point = expedition.points.at(size_t(index));
  const MultipleInstanceYiJiPointInfo& own = OwnPoint(player, index);
  point.rewardFlag = own.rewardFlag;
  point.item = own.item;
  if (!point.bossInfo) return point;
  point.bossInfo->lastChallengeTime = own.bossInfo->lastChallengeTime;
  for (const WorldBossPaiHangBangInfo& place : point.bossInfo->rankInfos)
    if (place.actorKey == key) point.bossInfo->mydamage = place.damage;
  return point;
}

TocFightFuBen Fight(Visit& visit, int32_t index) {
  GameServer& server = visit.server;
  Expedition& expedition = Running(visit);
  Team& team = *expedition.team;
  if (IsOver(server, expedition) || index != team.curPoint) throw Refusal{RET_BOSS_ISDIE};
  const BossData& boss = BossOf(server, PointOf(server, team, index).bossID);
  int32_t& last = OwnPoint(visit.player, index).bossInfo->lastChallengeTime;
  if (server.now() < last + restInRuins) throw Refusal{RET_BOSS_CD};
  last = int32_t(server.now());
  BossFight fight = AttackBoss(visit, boss, expedition.points.at(size_t(index)).bossInfo->leftHP);
  Hit(visit, expedition, Find(team.users, &Member::actorKey, KeyOf(server, visit.player)),
      fight.damage);
  visit.Count(TaskManner::LeiJiYiJiDmgTimes, 1, team.fubenID);
  visit.Count(TaskManner::LeiJiDmgInYiJi, fight.damage, team.fubenID);
  TocFightFuBen run{
      .fubenType = VQINSTANCETYPE_MULTIPLE, .fubenid = team.fubenID, .indexs = {index}};
  run.failIndex = fight.record.IsSuccess ? -1 : index;
  if (fight.record.IsSuccess) run.fightRewards = {std::move(fight.won)};
  run.fightInfos = {std::move(fight.record)};
  run.paramRewards = std::move(fight.taking);
  return run;
}

// Lets a computer-controlled member of the team make the next move.
void GoOn(Visit& visit) {
  constexpr int32_t fightSeconds = 12, twentieth = 20;
  GameServer& server = visit.server;
  Expedition* expedition = ExpeditionOf(visit);
  if (!expedition || expedition->team->startTime < 1 ||
      server.now() < expedition->movedAt + fightSeconds)
    return;
  expedition->movedAt = int32_t(server.now());
  if (IsOver(server, *expedition)) return;
  Team& team = *expedition->team;
  for (Member& member : team.users) {
    if (IsPlayed(member.userID) || server.dice.Draw(0, 2)) continue;
    const BossData* boss = server.tables.bossData.Find(PointOf(server, team, team.curPoint).bossID);
    if (!boss) return TakeEye(visit, *expedition, member);
    return Hit(visit, *expedition, member, FullHp(server, *boss) / twentieth);
  }
}

void Show(Visit& visit, const TosActorMultipleInstanceYiJiPointInfo& ask,
          TocActorMultipleInstanceYiJiPointInfo& reply) {
  Expedition& expedition = Running(visit);
  const Team& team = *expedition.team;
  const int32_t index = std::min(ask.index, int32_t(expedition.points.size()) - 1);
  if (ask.yijiFubenID != team.fubenID || index < 0 || index > team.curPoint)
    throw Refusal{RET_FAIL};
  const std::string key = KeyOf(visit.server, visit.player);
  if (index == team.curPoint && PointOf(visit.server, team, index).type == Eye)
    TakeEye(visit, expedition, Find(team.users, &Member::actorKey, key));
  reply.index = index;
  reply.info = See(visit.player, expedition, index, key);
}

}  // namespace

void AnswerExpeditionMap(GameServer& server) {
  server.AfterAnswers(GoOn);
  server.On(Show);
  server.On(&TosFightDuoRenFuBen::fubenTypeFlag, TeamFor::Ruins,
            [](Visit& visit, const TosFightDuoRenFuBen& ask, TocFightDuoRenFuBen& reply) {
              reply.fightInfo = Fight(visit, ask.fightIndex);
            });
}
