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
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"
#include "sandbox/social/people.h"
#include "sandbox/teams/expeditions.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

using namespace PointKind;

// Returns how many rewards the captain has earned up to this place: one for each third of the way.
int32_t RewardsAt(const YiJiTanXianData& ruin, int32_t point) {
  return point * int32_t(std::size(rewardsOfCaptain)) / ruin.Tail();
}

// The captain has led his team through this third (1, 2 or 3) of the way, and earns its reward. He
// can claim all rewards after the last one that he has claimed, up to the last one that he earned.
void EarnCaptainReward(Visit& visit, const YiJiTanXianData& ruin, int32_t third) {
  CastleYiJiInfo& progress = ProgressOf(visit.player, ruin);
  int32_t& lastEarned = progress.leaderStep;
  int32_t& lastClaimed = progress.leaderRewardStep;
  if (third <= lastEarned) return;  // he has earned it before, on another journey
  // If a reward before this one isn't his, say because somebody else was the captain then, he must
  // not claim it. So all earlier rewards count as claimed. Those that he has earned come by mail.
  const bool hasMissedReward = third > lastEarned + 1;
  if (hasMissedReward) {
    const std::vector<ItemInfo> earned = ClaimAllOfCaptain(progress);
    if (!earned.empty()) SendMail(visit, "遗迹探险", "领队所得，尚未领取，随信送上。", earned);
    lastClaimed = third - 1;
  }
  lastEarned = third;
  TellProgress(visit, ruin);
}

// Takes the team to the next place. Its captain earns a reward after each third of the way.
void MoveOn(GameServer& server, Team& team) {
  const YiJiTanXianData& ruin = RuinWith(server, team.fubenID);
  const int32_t before = RewardsAt(ruin, team.curPoint);
  ++team.curPoint;
  const int32_t now = RewardsAt(ruin, team.curPoint);
  if (now == before) return;
  server.WithPlayerIfReal(team.leaderID,
                          [&](Visit& captain) { EarnCaptainReward(captain, ruin, now); });
}

// Tells the team what a member has done. Messages about the whole team repeat the latest events.
void TellEvent(GameServer& server, Team& team, const Member& member, RoomYiJiEvent event) {
  event.actorKey = member.actorKey;
  event.actorName = member.name;
  constexpr size_t eventsKept = 50;
  if (team.events.size() >= eventsKept) team.events.erase(team.events.begin());
  team.events.push_back(event);
  TellMembers(server, team, TeamPart::Events, {event});
}

// A member occupies the team's present place, the eye of a magic formation. The team moves on.
void TakeEye(GameServer& server, Expedition& expedition, const Member& member) {
  Team& team = *expedition.team;
  const int32_t index = team.curPoint;
  expedition.points.at(size_t(index)).zhenyanPlayerKey = member.actorKey;
  MoveOn(server, team);
  TellEvent(server, team, member, {.eventType = ExpeditionEvent::TakeEye, .param1 = index});
  TellMembers(server, team, TeamPart::Header);
}

bool IsOver(const GameServer& server, const Expedition& expedition) {
  return expedition.team->curPoint >= std::ssize(expedition.points) ||
         expedition.team->startTime < 1 ||
         !server.tables.yiJiTanXianDatas.Find(expedition.team->fubenID);
}

// The boss is dead, so the team moves on. If he guarded a formation eye, his killer occupies it.
void PassBoss(GameServer& server, Expedition& expedition, const Member& killer) {
  Team& team = *expedition.team;
  MultipleInstanceYiJiPointInfo& point = expedition.points.at(size_t(team.curPoint));
  point.bossInfo->killerName = killer.name;
  if (PointOf(server, team, team.curPoint).type == GuardedEye)
    point.zhenyanPlayerKey = killer.actorKey;
  MoveOn(server, team);
}

// Players occupy a formation eye by tapping it on the map. But the map doesn't show a secret one
// before the team has passed it, so whoever kills the boss before it occupies it at once.
void TakeSecretEye(GameServer& server, Expedition& expedition, const Member& killer) {
  if (IsOver(server, expedition)) return;
  const Team& team = *expedition.team;
  const YiJiPointData& place = PointOf(server, team, team.curPoint);
  const bool isSecret = place.rate > 0;
  if (place.type == Eye && isSecret) TakeEye(server, expedition, killer);
}

// Takes hit points from a boss, and counts the damage for the member who has done it.
void CountHit(Team& team, Member& member, MultipleInstanceBossFubenInfo& boss, int64_t damage) {
  boss.leftHP -= damage;
  member.dmg += damage;
  team.dmg += damage;
  CountDamage(boss.rankInfos, {.damage = damage,
                               .name = member.name,
                               .actorID = member.userID,
                               .actorKey = member.actorKey});
}

// A member damages the boss at the team's present place. If he kills it, the team moves on, and he
// occupies the next place if this is a secret formation eye (a position that the map doesn't show).
void Hit(GameServer& server, Expedition& expedition, Member& member, int64_t damage) {
  Team& team = *expedition.team;
  const int32_t index = team.curPoint;
  MultipleInstanceBossFubenInfo& boss = *expedition.points.at(size_t(index)).bossInfo;
  damage = std::min(damage, boss.leftHP);
  CountHit(team, member, boss, damage);
  const bool isKilled = boss.leftHP < 1;
  if (isKilled) PassBoss(server, expedition, member);  // the messages below tell the new place
  const int32_t type = ExpeditionEvent::Attack;
  TellEvent(server, team, member,
            {.eventType = type, .param1 = index, .dmg = damage, .leftHp = boss.leftHP});
  TellMembers(server, team, TeamPart::Users);
  TellMembers(server, team, TeamPart::Header);
  // Last, so that the client hears of the attack first. While the boss lives, this has no effect.
  TakeSecretEye(server, expedition, member);
}

// Returns a place on the team's route, with this player's own rewards and damage.
MultipleInstanceYiJiPointInfo PointFor(const Player& player, const Expedition& expedition,
                                       int32_t index, const std::string& key) {
  MultipleInstanceYiJiPointInfo point = expedition.points.at(size_t(index));
  const MultipleInstanceYiJiPointInfo& own = OwnPoint(player, index);
  point.rewardFlag = own.rewardFlag;
  point.item = own.item;
  if (!point.bossInfo) return point;
  // `point` is a copy, so this doesn't change what the team shares. `own` always has a bossInfo.
  point.bossInfo->lastChallengeTime = own.bossInfo->lastChallengeTime;
  for (const WorldBossPaiHangBangInfo& place : point.bossInfo->rankInfos)
    if (place.actorKey == key) point.bossInfo->mydamage = place.damage;
  return point;
}

// Tells the client about a fight against the boss at a place of a ruin.
TocFightFuBen ReportOf(BossFight fight, int32_t ruin, int32_t place) {
  const bool isWon = fight.record.IsSuccess;
  TocFightFuBen report{.fubenType = VQINSTANCETYPE_MULTIPLE, .fubenid = ruin, .indexs = {place}};
  report.failIndex = isWon ? -1 : place;  // -1: no fight was lost
  if (isWon) report.fightRewards = {std::move(fight.won)};
  report.paramRewards = std::move(fight.forTakingPart);  // for taking part, even in a lost fight
  report.fightInfos = {std::move(fight.record)};
  return report;
}

// The player attacks the boss at the team's present place in the ruin. The team shares the boss's
// hit points, but each member has his own pause between two attacks.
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
  Hit(server, expedition, Find(team.users, &Member::actorKey, KeyOf(server, visit.player)),
      fight.damage);
  // Some tasks ask for a number of attacks, others for a sum of damage.
  visit.Count(TaskManner::LeiJiYiJiDmgTimes, 1, team.fubenID);
  visit.Count(TaskManner::LeiJiDmgInYiJi, fight.damage, team.fubenID);
  reply.fightInfo = ReportOf(std::move(fight), team.fubenID, index);
}

// Lets a computer-controlled member attack the team's present boss or, if there is none, occupy the
// formation eye there. Each in turn agrees with a chance of one half, so sometimes nobody does it.
void LetOthersFight(Visit& visit) {
  constexpr int32_t fightSeconds = 12, hitsPerBoss = 20;
  GameServer& server = visit.server;
  Expedition* expedition = ExpeditionOf(visit);
  const bool isUnderway = expedition && expedition->team->startTime > 0;
  if (!isUnderway || server.now() < expedition->othersMovedAt + fightSeconds) return;
  expedition->othersMovedAt = int32_t(server.now());
  if (IsOver(server, *expedition)) return;
  Team& team = *expedition->team;
  for (Member& member : team.users) {
    const bool agrees = !IsRealPlayer(member.userID) && server.dice.Draw(0, 2) == 0;
    if (!agrees) continue;
    const BossData* boss = server.tables.bossData.Find(PointOf(server, team, team.curPoint).bossID);
    if (!boss) return TakeEye(server, *expedition, member);
    return Hit(server, *expedition, member, FullHp(server, *boss) / hitsPerBoss);
  }
}

// Shows the player a place on the map that he has tapped. If it is the team's present place, and a
// formation eye (a position to occupy) that no boss guards, he occupies it.
void VisitPoint(Visit& visit, const TosActorMultipleInstanceYiJiPointInfo& ask,
                TocActorMultipleInstanceYiJiPointInfo& reply) {
  Expedition& expedition = Running(visit);
  const Team& team = *expedition.team;
  // When the team has passed all places, the client asks for the place after the last one.
  const int32_t last = int32_t(expedition.points.size()) - 1;
  const int32_t index = std::min(ask.index, last);
  if (ask.yijiFubenID != team.fubenID || index < 0 || index > team.curPoint)
    throw Refusal{RET_FAIL};
  const std::string key = KeyOf(visit.server, visit.player);
  // An eye with a boss has another type, GuardedEye. Whoever kills the boss occupies it.
  if (index == team.curPoint && PointOf(visit.server, team, index).type == Eye)
    TakeEye(visit.server, expedition, Find(team.users, &Member::actorKey, key));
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
