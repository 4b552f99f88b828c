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

// Returns how many rewards the captain has earned when the team reaches this place: one for each
// third of the way.
int32_t RewardsAt(const YiJiTanXianData& ruin, int32_t point) {
  return point * int32_t(std::size(rewardsOfCaptain)) / ruin.Tail();
}

// Takes the team to the next place, and counts the rewards of its captain.
void MoveOn(Visit& visit, Team& team) {
  const YiJiTanXianData& ruin = RuinWith(visit.server, team.fubenID);
  const int32_t before = RewardsAt(ruin, team.curPoint);
  ++team.curPoint;
  const int32_t now = RewardsAt(ruin, team.curPoint);
  const bool isCaptain = team.leaderKey == KeyOf(visit.server, visit.player);
  if (!isCaptain || now == before) return;
  CastleYiJiInfo& progress = ProgressOf(visit.player, ruin);
  int32_t& earned = progress.leaderStep;
  int32_t& claimed = progress.leaderRewardStep;
  if (now <= earned) return;
  // Every morning, the captain gets his unclaimed rewards by mail, and `progress` begins anew. If
  // this has happened during the journey, only the new reward can be claimed.
  const bool hasForgotten = now > earned + 1;
  if (hasForgotten) claimed = now - 1;
  earned = now;
  TellProgress(visit, ruin);
}

// Sends the player an event of his team's journey. The latest events are also saved, because
// messages about the whole team contain them.
void TellEvent(Visit& visit, Team& team, const RoomYiJiEvent& event) {
  constexpr size_t eventsKept = 50;
  if (team.events.size() >= eventsKept) team.events.erase(team.events.begin());
  team.events.push_back(event);
  Tell(visit, team, TeamPart::Events, {event});
}

// A member of the team occupies a formation eye, a place on the way without a boss. Then the team
// moves on.
void TakeEye(Visit& visit, Expedition& expedition, const Member& member) {
  Team& team = *expedition.team;
  const int32_t index = team.curPoint;
  expedition.points.at(size_t(index)).zhenyanPlayerKey = member.actorKey;
  MoveOn(visit, team);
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

// A member of the team damages the boss at its present place. If the boss dies, the team moves on.
// A place without a boss is called an eye. A guarded eye has one, and its killer occupies the eye.
void Hit(Visit& visit, Expedition& expedition, Member& member, int64_t damage) {
  Team& team = *expedition.team;
  const int32_t index = team.curPoint;
  MultipleInstanceYiJiPointInfo& point = expedition.points.at(size_t(index));
  MultipleInstanceBossFubenInfo& boss = *point.bossInfo;
  damage = std::min(damage, boss.leftHP);
  boss.leftHP -= damage;
  member.dmg += damage;
  team.dmg += damage;
  CountDamage(boss.rankInfos, {.damage = damage,
                               .name = member.name,
                               .actorID = member.userID,
                               .actorKey = member.actorKey});
  if (boss.leftHP < 1) {
    boss.killerName = member.name;
    if (PointOf(visit.server, team, index).type == GuardedEye)
      point.zhenyanPlayerKey = member.actorKey;
    MoveOn(visit, team);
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
  // Usually, a member of the team occupies an eye by tapping it on the map. If its `rate` is
  // positive, the map doesn't show it yet, so the player who has defeated the previous boss
  // occupies it immediately.
  const YiJiPointData& next = PointOf(visit.server, team, team.curPoint);
  if (next.type == Eye && next.rate > 0) TakeEye(visit, expedition, member);
}

// Returns a place on the team's route, with this player's own rewards and damage.
MultipleInstanceYiJiPointInfo PointFor(const Player& player, const Expedition& expedition,
                                       int32_t index, const std::string& key) {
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

// The player attacks the boss at the team's present place in the ruin.
void FightBoss(Visit& visit, const TosFightDuoRenFuBen& ask, TocFightDuoRenFuBen& reply) {
  GameServer& server = visit.server;
  Expedition& expedition = Running(visit);
  Team& team = *expedition.team;
  const int32_t index = ask.fightIndex;
  if (IsOver(server, expedition) || index != team.curPoint) throw Refusal{RET_BOSS_ISDIE};
  const BossData& boss = BossOf(server, PointOf(server, team, index).bossID);
  int32_t& lastAttack = OwnPoint(visit.player, index).bossInfo->lastChallengeTime;
  if (server.now() < lastAttack + restInRuins) throw Refusal{RET_BOSS_CD};
  lastAttack = int32_t(server.now());
  BossFight fight = AttackBoss(visit, boss, expedition.points.at(size_t(index)).bossInfo->leftHP);
  Hit(visit, expedition, Find(team.users, &Member::actorKey, KeyOf(server, visit.player)),
      fight.damage);
  // Some tasks ask for a number of attacks, others for a sum of damage.
  visit.Count(TaskManner::LeiJiYiJiDmgTimes, 1, team.fubenID);
  visit.Count(TaskManner::LeiJiDmgInYiJi, fight.damage, team.fubenID);
  TocFightFuBen run{
      .fubenType = VQINSTANCETYPE_MULTIPLE, .fubenid = team.fubenID, .indexs = {index}};
  run.failIndex = fight.record.IsSuccess ? -1 : index;  // -1: no fight was lost
  if (fight.record.IsSuccess) run.fightRewards = {std::move(fight.won)};
  run.fightInfos = {std::move(fight.record)};
  run.paramRewards = std::move(fight.taking);
  reply.fightInfo = run;
}

// Lets a computer-controlled member of the team make the next move.
void LetOthersFight(Visit& visit) {
  constexpr int32_t fightSeconds = 12, hitsPerBoss = 20;
  GameServer& server = visit.server;
  Expedition* expedition = ExpeditionOf(visit);
  const bool isUnderway = expedition && expedition->team->startTime > 0;
  if (!isUnderway || server.now() < expedition->movedAt + fightSeconds) return;
  expedition->movedAt = int32_t(server.now());
  if (IsOver(server, *expedition)) return;
  Team& team = *expedition->team;
  for (Member& member : team.users) {
    const bool isHisTurn = !IsPlayed(member.userID) && server.dice.Draw(0, 2) == 0;
    if (!isHisTurn) continue;
    const BossData* boss = server.tables.bossData.Find(PointOf(server, team, team.curPoint).bossID);
    if (!boss) return TakeEye(visit, *expedition, member);
    return Hit(visit, *expedition, member, FullHp(server, *boss) / hitsPerBoss);
  }
}

// Shows the player a place on the map that he has tapped. An eye is a place without a boss. If the
// next place is one, he occupies it.
void VisitPoint(Visit& visit, const TosActorMultipleInstanceYiJiPointInfo& ask,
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
  reply.info = PointFor(visit.player, expedition, index, key);
}

}  // namespace

// Registers the handlers of what a team does on its way through a ruin.
void AnswerExpeditionMap(GameServer& server) {
  server.AfterAnswers(LetOthersFight);
  server.On(VisitPoint);
  server.On(&TosFightDuoRenFuBen::fubenTypeFlag, TeamFor::Ruins, FightBoss);
}
