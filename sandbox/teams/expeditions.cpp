#include <algorithm>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/ruinsrows.h"
#include "config/taskrows.h"
#include "protocol/contest.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "sandbox/attempts.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/map/castles.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"
#include "sandbox/social/people.h"
#include "sandbox/teams/teams.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

using enum RuinsOp;

enum Part { Whole, Users, Requests, Events, Header };
enum PointType { Guarded = 1, Eye, GuardedEye };

constexpr int32_t timesADay = 1;

// A team for a ruin, and what it finds there.
struct Expedition : wire::Message {
  Maybe<Team> team;
  std::vector<MultipleInstanceYiJiPointInfo> points;
  int32_t movedAt{};  // when somebody whom nobody plays did something last
  static const wire::Schema schema;
};
MESSAGE(Expedition, OPT(1, team), REP(2, points), OPT(3, movedAt));

struct Expeditions : wire::Message {
  std::vector<Expedition> all;
  int32_t last{};
  static const wire::Schema schema;
};
MESSAGE(Expeditions, REP(1, all), OPT(2, last));

// What a player has done in the ruins today, and what he sees of the points of his team.
struct Explorer : wire::Message {
  std::vector<CastleDetailsInfo> castles;
  std::vector<PropCoupleInfo> applications;  // the team, and when it answers
  int32_t teamID{};                          // whose points these are
  std::vector<MultipleInstanceYiJiPointInfo> points;
  std::vector<ItemInfo> bought;  // attempts that he may not have used, by castle
  static const wire::Schema schema;
};
MESSAGE(Explorer, REP(1, castles), REP(2, applications), OPT(3, teamID), REP(4, points),
        REP(5, bought));

const YiJiTanXianData& RuinWith(const GameServer& server, int32_t id) {
  const YiJiTanXianData* ruin = server.tables.yiJiTanXianDatas.Find(id);
  if (!ruin) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  return *ruin;
}

const YiJiPointData& PointOf(const GameServer& server, const Team& team, int32_t index) {
  return server.tables.yiJiPointDatas[RuinWith(server, team.fubenID).GetNewPointID(index)];
}

CastleYiJiInfo& ProgressOf(const Player& player, const YiJiTanXianData& ruin) {
  std::vector<CastleDetailsInfo>& castles = player.Of<Explorer>().castles;
  for (CastleDetailsInfo& castle : castles)
    if (castle.id == ruin.castleID) return *castle.yiJiInfo;
  CastleYiJiInfo fresh{.times = timesADay};
  fresh.pointTotalRewardTimes.resize(size_t(ruin.Tail()));
  return *castles.emplace_back(CastleDetailsInfo{.id = ruin.castleID, .yiJiInfo = fresh}).yiJiInfo;
}

void TellProgress(Visit& visit, const YiJiTanXianData& ruin) {
  ProgressOf(visit.player, ruin);
  visit.Push(TocGetCastleDetailInfo{
      .id = ruin.castleID, .info = DetailsOf(visit.server.tables, visit.player, ruin.castleID)});
}

// --- Teams ---

std::vector<Expedition>& All(GameServer& server) {
  return server.World().Of<Expeditions>().all;
}

bool IsIn(const std::vector<Member>& users, const std::string& key) {
  return std::ranges::count(users, key, &Member::actorKey) > 0;
}

Expedition* ExpeditionOf(GameServer& server, const Player& player) {
  const std::string key = KeyOf(server, player);
  for (Expedition& each : All(server))
    if (IsIn(each.team->users, key)) return &each;
  return nullptr;
}
Expedition* ExpeditionOf(Visit& visit) {
  return ExpeditionOf(visit.server, visit.player);
}

Expedition& ExpeditionWith(GameServer& server, int32_t id) {
  for (Expedition& each : All(server))
    if (each.team->teamID == id) return each;
  throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFIND};
}

bool IsSignUpOver(const GameServer& server, const Team& team) {
  return server.now() >= team.createTime + RuinWith(server, team.fubenID).baomingTime;
}

// The time to find members is over, or that in the ruin.
bool IsTimeUp(const GameServer& server, const Team& team) {
  return team.startTime > 0
             ? server.now() >= team.startTime + RuinWith(server, team.fubenID).limitTime
             : IsSignUpOver(server, team);
}

// Which part of it has changed. A header leaves the captain's key out.
void Tell(Visit& visit, const Team& team, Part part, std::vector<RoomYiJiEvent> events = {}) {
  Team info = team;
  info.updateType = part;
  if (part == Events) info.events = std::move(events);
  if (part == Header) info.leaderKey.clear();
  visit.Push(TocSelfMultipleInstanceTeamInfo{.info = info, .bKuaFu = true, .fubenTypeFlag = 1});
}

void Notify(Visit& visit, const Team& team, RuinsOp what) {
  visit.Push(TocMultipleInstanceTeamOp{.teamID = team.teamID,
                                       .bIsSuccess = true,
                                       .opType = VQTeamOpTYPE_LEAVE,
                                       .fubenID = team.fubenID,
                                       .bKuaFu = true,
                                       .strParam = KeyOf(visit.server, visit.player),
                                       .iParam = int32_t(what),
                                       .fubenTypeFlag = 1});
}

void SetCaptain(Team& team, const Member& member) {
  team.leaderID = member.userID;
  team.leaderKey = member.actorKey;
}

void Join(Team& team, const Member& member) {
  team.users.push_back(member);
  team.userNum = int32_t(team.users.size());
}

Expedition& Found(GameServer& server, const YiJiTanXianData& ruin, const Player& leader,
                  const std::string& name) {
  Expeditions& world = server.World().Of<Expeditions>();
  Expedition& expedition = world.all.emplace_back();
  Team& team = expedition.team.Make();
  team = {.teamID = ++world.last,
          .fubenID = ruin.id,
          .name = name,
          .psw = "",
          .bKuaFu = true,
          .createTime = int32_t(server.now())};
  Join(team, MemberOf(server, leader, true));
  SetCaptain(team, team.users[0]);
  expedition.movedAt = team.createTime;
  for (int32_t index = 0; index < ruin.Tail(); ++index) {
    MultipleInstanceYiJiPointInfo& point = expedition.points.emplace_back();
    point.index = index;
    if (const BossData* boss = server.tables.bossData.Find(PointOf(server, team, index).bossID))
      point.bossInfo = MultipleInstanceBossFubenInfo{
          .fubenIndex = index, .leftHP = FullHp(server, *boss), .fubenID = boss->id};
  }
  return expedition;
}

// Whom that ruin suits, and who isn't on an expedition yet.
const Player* Wanderer(GameServer& server, const YiJiTanXianData& ruin) {
  const std::vector<const Player*> suited = Listed(server, 1, [&](const Player& other) {
    const int32_t realm = other.props->JingjieLevel;
    const std::string key = KeyOf(server, other);
    const auto isTaken = [&](const Expedition& each) {
      return IsIn(each.team->users, key) || IsIn(each.team->requestUsers, key);
    };
    return realm >= ruin.jingjie && realm <= ruin.jingjieMax &&
           std::ranges::none_of(All(server), isTaken);
  });
  return suited.empty() ? nullptr : suited[0];
}

bool HasPlayer(const Team& team) {
  return std::ranges::any_of(team.users, IsPlayed, &Member::userID);
}

void ToPlayersOf(GameServer& server, const Team& team, const std::function<void(Visit&)>& work) {
  for (const Member& member : team.users)
    if (IsPlayed(member.userID)) server.ToIfThere(member.userID, work);
}

void Disband(GameServer& server, int32_t id) {
  std::erase_if(All(server), [=](const Expedition& each) { return each.team->teamID == id; });
}

void DropStale(GameServer& server) {
  std::erase_if(All(server), [&](const Expedition& each) {
    return !HasPlayer(*each.team) && IsSignUpOver(server, *each.team);
  });
}

void OpenTeamsOfOthers(GameServer& server, const YiJiTanXianData& ruin) {
  constexpr int32_t most = 4;
  DropStale(server);
  const auto isOfIt = [&](const Expedition& each) { return each.team->fubenID == ruin.id; };
  for (auto count = std::ranges::count_if(All(server), isOfIt); count < most; ++count) {
    const Player* leader = Wanderer(server, ruin);
    if (!leader) return;
    Team& team = *Found(server, ruin, *leader, leader->props->ActorName + "的队伍").team;
    if (const Player* other = count % 2 ? Wanderer(server, ruin) : nullptr)
      Join(team, MemberOf(server, *other, true));
  }
}

void Begin(Visit& visit, Expedition& expedition) {
  Team& team = *expedition.team;
  team.startTime = expedition.movedAt = int32_t(visit.server.now());
  team.requestUsers.clear();
  const YiJiTanXianData& ruin = RuinWith(visit.server, team.fubenID);
  CastleYiJiInfo& progress = ProgressOf(visit.player, ruin);
  progress.times = std::max(progress.times - 1, 0);
  visit.player.Of<Explorer>().teamID = team.teamID;
  visit.player.Of<Explorer>().points.clear();
  TellProgress(visit, ruin);
  Tell(visit, team, Header);
}

// --- Points ---

MultipleInstanceYiJiPointInfo& OwnPoint(const Player& player, int32_t index) {
  std::vector<MultipleInstanceYiJiPointInfo>& points = player.Of<Explorer>().points;
  for (MultipleInstanceYiJiPointInfo& point : points)
    if (point.index == index) return point;
  return points.emplace_back(
      MultipleInstanceYiJiPointInfo{.index = index, .bossInfo = MultipleInstanceBossFubenInfo{}});
}

// The team has done with that point. Each third of the way is a step for the captain.
void MoveOn(Visit& visit, Team& team, int32_t index) {
  const YiJiTanXianData& ruin = RuinWith(visit.server, team.fubenID);
  team.curPoint = index + 1;
  if (team.leaderKey != KeyOf(visit.server, visit.player)) return;
  CastleYiJiInfo& progress = ProgressOf(visit.player, ruin);
  const int32_t step = team.curPoint * 3 / ruin.Tail(), before = index * 3 / ruin.Tail();
  if (step == before || step <= progress.leaderStep) return;
  // Whoever is on his way at dawn has been paid for the steps before it.
  if (step > progress.leaderStep + 1) progress.leaderRewardStep = step - 1;
  progress.leaderStep = step;
  TellProgress(visit, ruin);
}

void TakeEye(Visit& visit, Expedition& expedition, const Member& member) {
  Team& team = *expedition.team;
  const int32_t index = team.curPoint;
  expedition.points.at(size_t(index)).zhenyanPlayerKey = member.actorKey;
  MoveOn(visit, team, index);
  Tell(visit, team, Events,
       {{.eventType = 2, .actorKey = member.actorKey, .param1 = index, .actorName = member.name}});
  Tell(visit, team, Header);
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
  Tell(visit, team, Events,
       {{.eventType = 1,
         .actorKey = member.actorKey,
         .param1 = index,
         .dmg = damage,
         .actorName = member.name,
         .leftHp = boss.leftHP}});
  Tell(visit, team, Users);
  Tell(visit, team, Header);
  // No map shows a hidden eye before it is taken: whoever opens the way finds it.
  if (IsOver(visit.server, expedition)) return;
  const YiJiPointData& next = PointOf(visit.server, team, team.curPoint);
  if (next.type == Eye && next.rate > 0) TakeEye(visit, expedition, member);
}

std::vector<ItemInfo> RewardOfPoint(GameServer& server, const Player& player,
                                    const Expedition& expedition, int32_t index) {
  const Team& team = *expedition.team;
  const YiJiTanXianData& ruin = RuinWith(server, team.fubenID);
  int32_t& claims = ProgressOf(player, ruin).pointTotalRewardTimes.at(size_t(index));
  MultipleInstanceYiJiPointInfo& own = OwnPoint(player, index);
  if (index >= team.curPoint || own.rewardFlag || (ruin.maxTimes > 0 && claims >= ruin.maxTimes))
    return {};
  ++claims;
  own.rewardFlag = 1;
  const YiJiPointData& point = PointOf(server, team, index);
  std::vector<ItemInfo> items = Draw(server.tables, server.dice, point.dropID01);
  const std::vector<ItemInfo> chance = Draw(server.tables, server.dice, point.dropID02);
  if (!chance.empty()) own.item = chance.back();
  items.insert(items.end(), chance.begin(), chance.end());
  return items;
}

// What he has won with his team and not claimed yet.
std::vector<ItemInfo> Unclaimed(GameServer& server, const Player& player,
                                const Expedition& expedition) {
  std::vector<ItemInfo> due;
  if (expedition.team->startTime < 1) return due;
  for (int32_t index = 0; index < expedition.team->curPoint; ++index)
    for (const ItemInfo& item : RewardOfPoint(server, player, expedition, index)) AddUp(due, item);
  return due;
}

void SendUnclaimed(Visit& visit, const Expedition& expedition) {
  const std::vector<ItemInfo> due = Unclaimed(visit.server, visit.player, expedition);
  if (!due.empty()) SendMail(visit, "遗迹探险", "队伍已散，道友尚有所得未取，随信送上。", due);
}

// The team goes on as long as it has a player.
void GoWithout(GameServer& server, Expedition& expedition, const std::string& key) {
  Team& team = *expedition.team;
  std::erase_if(team.users, [&](const Member& each) { return each.actorKey == key; });
  team.userNum = int32_t(team.users.size());
  const auto next = std::ranges::find_if(team.users, IsPlayed, &Member::userID);
  if (next == team.users.end()) return Disband(server, team.teamID);
  if (team.leaderKey == key) SetCaptain(team, *next);
  ToPlayersOf(server, team, [&](Visit& his) { Tell(his, team, Whole); });
}

// --- What others do ---

void AnswerApplications(Visit& visit) {
  GameServer& server = visit.server;
  std::vector<PropCoupleInfo>& applications = visit.player.Of<Explorer>().applications;
  for (const PropCoupleInfo& application : std::vector(applications)) {
    if (server.now() < application.proNum) continue;
    std::erase_if(applications,
                  [&](const PropCoupleInfo& each) { return each.proType == application.proType; });
    const auto asked = std::ranges::find_if(All(server), [&](const Expedition& each) {
      return each.team->teamID == application.proType;
    });
    if (asked == All(server).end() || ExpeditionOf(visit)) continue;
    Team& team = *asked->team;
    const bool isFull = std::ssize(team.users) >= RuinWith(server, team.fubenID).maxNumberOfPeople;
    if (isFull || team.startTime > 0) {
      Notify(visit, team, Refuse);
      continue;
    }
    Join(team, MemberOf(server, visit.player, true));
    asked->movedAt = int32_t(server.now());
    Tell(visit, team, Whole);
    Notify(visit, team, Accept);
  }
}

void Gather(Visit& visit, Expedition& expedition) {
  constexpr int32_t enough = 3;
  GameServer& server = visit.server;
  Team& team = *expedition.team;
  const YiJiTanXianData& ruin = RuinWith(server, team.fubenID);
  const bool isHis = team.leaderKey == KeyOf(server, visit.player);
  const ptrdiff_t known = std::ssize(team.users) + std::ssize(team.requestUsers);
  if (!isHis && std::ssize(team.users) >= enough) {
    Begin(visit, expedition);
    return Notify(visit, team, Start);
  }
  const Player* other = known < ruin.maxNumberOfPeople ? Wanderer(server, ruin) : nullptr;
  if (!other) return;
  if (!isHis) {
    Join(team, MemberOf(server, *other, true));
    return Tell(visit, team, Whole);
  }
  team.requestUsers.push_back(MemberOf(server, *other, true));
  Tell(visit, team, Requests);
}

void GoOn(Visit& visit) {
  constexpr int32_t gatherSeconds = 3, fightSeconds = 12, twentieth = 20;
  AnswerApplications(visit);
  GameServer& server = visit.server;
  Expedition* expedition = ExpeditionOf(visit);
  if (!expedition) return;
  Team& team = *expedition->team;
  const int32_t now = int32_t(server.now());
  if (IsTimeUp(server, team)) {
    ToPlayersOf(server, team, [&](Visit& his) {
      SendUnclaimed(his, *expedition);
      Notify(his, team, Dissolve);
    });
    return Disband(server, team.teamID);
  }
  if (now < expedition->movedAt + (team.startTime > 0 ? fightSeconds : gatherSeconds)) return;
  expedition->movedAt = now;
  if (team.startTime < 1) return Gather(visit, *expedition);
  if (IsOver(server, *expedition)) return;
  for (Member& member : team.users) {
    if (IsPlayed(member.userID) || server.dice.Draw(0, 2)) continue;
    const BossData* boss = server.tables.bossData.Find(PointOf(server, team, team.curPoint).bossID);
    if (!boss) return TakeEye(visit, *expedition, member);
    return Hit(visit, *expedition, member, FullHp(server, *boss) / twentieth);
  }
}

// --- What the player does ---

// As the list of teams says.
void CheckEntry(const Player& player, const YiJiTanXianData& ruin) {
  const int32_t realm = player.props->JingjieLevel;
  if (LevelOf(player) < ruin.lv || realm < ruin.jingjie || realm > ruin.jingjieMax)
    throw Refusal{beyondHisReach};
  if (ProgressOf(player, ruin).times < 1) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVENOTTIMES};
}

void Operate(Visit& visit, const TosMultipleInstanceTeamOp& ask) {
  constexpr int32_t answerSeconds = 3;
  GameServer& server = visit.server;
  Expedition& expedition = ExpeditionWith(server, ask.teamID);
  Team& team = *expedition.team;
  const YiJiTanXianData& ruin = RuinWith(server, team.fubenID);
  const std::string own = KeyOf(server, visit.player);
  std::vector<PropCoupleInfo>& applications = visit.player.Of<Explorer>().applications;
  const auto isAsked = [&](const PropCoupleInfo& each) { return each.proType == team.teamID; };
  const auto isMeant = [&](const Member& each) { return each.actorKey == ask.strParam; };
  const RuinsOp what{ask.iParam};
  if (what != Apply && what != Withdraw && what != Leave && team.leaderKey != own)
    throw Refusal{RET_MULTIPLEINSTANCE_NOTLEADER};
  switch (what) {
    case Apply:
      if (ExpeditionOf(visit)) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVETEAM};
      CheckEntry(visit.player, ruin);
      if (team.startTime > 0 || IsSignUpOver(server, team))
        throw Refusal{RET_MULTIPLEINSTANCE_STARTED};
      std::erase_if(applications, isAsked);
      applications.push_back(
          {.proType = team.teamID, .proNum = int32_t(server.now()) + answerSeconds});
      return;
    case Withdraw:
      std::erase_if(applications, isAsked);
      return;
    case Accept: {
      if (std::ssize(team.users) >= ruin.maxNumberOfPeople)
        throw Refusal{RET_MULTIPLEINSTANCE_FULL};
      Join(team, Find(team.requestUsers, &Member::actorKey, ask.strParam,
                      RET_MULTIPLEINSTANCE_CANNOTFINDPLAYER));
      std::erase_if(team.requestUsers, isMeant);
      break;
    }
    case Refuse:
      std::erase_if(team.requestUsers, isMeant);
      return Tell(visit, team, Requests);
    case Leave:
      if (!IsIn(team.users, own)) throw Refusal{RET_MULTIPLEINSTANCE_YOUNOTHAVETEAM};
      SendUnclaimed(visit, expedition);
      GoWithout(server, expedition, own);
      return;
    case Remove:
      if (ask.strParam == own || team.startTime > 0) throw Refusal{RET_FAIL};
      std::erase_if(team.users, isMeant);
      team.userNum = int32_t(team.users.size());
      break;
    case HandOver:
      SetCaptain(team, Find(team.users, &Member::actorKey, ask.strParam,
                            RET_MULTIPLEINSTANCE_CANNOTFINDTHISMEMBER));
      break;
    case Rename:
      team.name = ask.roomName;
      return Tell(visit, team, Header);
    case Start:
      if (team.startTime > 0) throw Refusal{RET_MULTIPLEINSTANCE_STARTED};
      return Begin(visit, expedition);
    default:
      throw Refusal{RET_FAIL};
  }
  Tell(visit, team, Whole);
}

Expedition& Running(Visit& visit) {
  Expedition* expedition = ExpeditionOf(visit);
  if (!expedition || expedition->team->startTime < 1)
    throw Refusal{RET_MULTIPLEINSTANCE_YOUNOTHAVETEAM};
  return *expedition;
}

// The point as he sees it.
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
  constexpr int32_t rest = 5;
  GameServer& server = visit.server;
  Expedition& expedition = Running(visit);
  Team& team = *expedition.team;
  if (IsOver(server, expedition) || index != team.curPoint) throw Refusal{RET_BOSS_ISDIE};
  const BossData& boss = BossOf(server, PointOf(server, team, index).bossID);
  int32_t& last = OwnPoint(visit.player, index).bossInfo->lastChallengeTime;
  if (server.now() < last + rest) throw Refusal{RET_BOSS_CD};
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

std::vector<ItemInfo> NextOfCaptain(CastleYiJiInfo& progress) {
  const int32_t step = ++progress.leaderRewardStep;
  if (step == 1) return {{.id = 217, .count = 3}};
  if (step == 2) return {{.id = 216, .count = 3}};
  return {{.id = 216, .count = 2}, {.id = 217, .count = 2}, {.id = 212, .count = 1}};
}

std::vector<ItemInfo> RewardOfCaptain(Visit& visit, const YiJiTanXianData& ruin, int32_t step) {
  CastleYiJiInfo& progress = ProgressOf(visit.player, ruin);
  if (step != progress.leaderRewardStep + 1 || step > progress.leaderStep) throw Refusal{};
  return NextOfCaptain(progress);
}

// What he hasn't claimed by dawn is sent, and attempts that were bought stay.
void BeginAnew(GameServer& server, Player& player) {
  Explorer& own = player.Of<Explorer>();
  std::vector<ItemInfo> due;
  // The points of an expedition that is over count for the day that ends.
  if (const Expedition* last = ExpeditionOf(server, player); last && IsTimeUp(server, *last->team))
    due = Unclaimed(server, player, *last);
  for (CastleDetailsInfo& castle : own.castles) {
    CastleYiJiInfo& old = *castle.yiJiInfo;
    while (old.leaderRewardStep < old.leaderStep)
      for (const ItemInfo& item : NextOfCaptain(old)) AddUp(due, item);
    CastleYiJiInfo fresh{.times = old.times};
    FillUp(fresh.times, timesADay, FindOrAdd(own.bought, &ItemInfo::id, castle.id).count);
    fresh.pointTotalRewardTimes.resize(old.pointTotalRewardTimes.size());
    old = fresh;
  }
  std::erase_if(own.castles, [](const CastleDetailsInfo& castle) {
    return castle.yiJiInfo->times == timesADay;  // as if he had never been there
  });
  if (!due.empty())
    SendMail(player, server.now(), "遗迹探险", "探险所得，尚未领取，特此送上。", due);
}

void AnswerTeams(GameServer& server) {
  server.On(&TosActorMultipleInstanceTeamData::fubenTypeFlag, 1,
            [&](Visit& visit, const TosActorMultipleInstanceTeamData& ask,
                TocActorMultipleInstanceTeamData& reply) {
              const YiJiTanXianData& ruin = RuinWith(server, ask.fubenID);
              OpenTeamsOfOthers(server, ruin);
              TellProgress(visit, ruin);
              for (const Expedition& each : All(server))
                if (each.team->fubenID == ruin.id && each.team->startTime < 1)
                  reply.infos.push_back(*each.team);
            });
  server.On(
      &TosCreateMultipleInstanceTeam::fubenTypeFlag, 1,
      [&](Visit& visit, const TosCreateMultipleInstanceTeam& ask, TocCreateMultipleInstanceTeam&) {
        const YiJiTanXianData& ruin = RuinWith(server, ask.fubenID);
        if (ExpeditionOf(visit)) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVETEAM};
        CheckEntry(visit.player, ruin);
        visit.player.Of<Explorer>().applications.clear();
        Tell(visit, *Found(server, ruin, visit.player, ask.name).team, Whole);
      });
  server.On(&TosMultipleInstanceTeamOp::fubenTypeFlag, 1,
            [](Visit& visit, const TosMultipleInstanceTeamOp& ask, TocMultipleInstanceTeamOp&) {
              Operate(visit, ask);
            });
  server.On([](Visit& visit, const TosSelfMultipleInstanceTeamInfo& ask,
               TocSelfMultipleInstanceTeamInfo& reply) {
    const Expedition* own = ask.fubenTypeFlag == 1 ? ExpeditionOf(visit) : nullptr;
    if (!own) throw Refusal{RET_MULTIPLEINSTANCE_YOUNOTHAVETEAM};
    reply.info = *own->team;
  });
  server.On(&TosBuyFuBenTimes::fubenTypeFlag, 1,
            [&](Visit& visit, const TosBuyFuBenTimes& ask, TocBuyFuBenTimes&) {
              constexpr int32_t magicKey = 4;
              const YiJiTanXianData& ruin = RuinWith(server, ask.fubenID);
              visit.Take(magicKey);
              ++ProgressOf(visit.player, ruin).times;
              AddUp(visit.player.Of<Explorer>().bought, {.id = ruin.castleID, .count = 1});
              TellProgress(visit, ruin);
            });
  // All ruins that he has been to today are as if he hadn't.
  constexpr int32_t supplies = 521, isFresh = 1645;
  server.On(&TosUsePackageItem::configID, supplies,
            [&](Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
              std::vector<CastleDetailsInfo>& castles = visit.player.Of<Explorer>().castles;
              if (std::ranges::none_of(castles, [](const CastleDetailsInfo& castle) {
                    return castle.yiJiInfo->times < 1;
                  }))
                throw Refusal{isFresh};
              visit.Take(supplies);
              BeginAnew(server, visit.player);
              for (const auto [id, ruin] : server.tables.yiJiTanXianDatas)
                TellProgress(visit, *ruin);
            });
  // Somebody of the team has something to say to it.
  server.On(&TosTextInfos::type, VQTEXTINFOTYPE_TEAM, [&](Visit& visit, const TosTextInfos& ask) {
    const Expedition* own = ExpeditionOf(visit);
    if (!own) throw Refusal{RET_MULTIPLEINSTANCE_YOUNOTHAVETEAM};
    const auto say = [&](const Player& speaker, const std::string& words) {
      TocTextInfos line = About<TocTextInfos>(speaker);
      line.type = ask.type;
      line.systemType = ask.systemType;
      line.content = words;
      line.bKuaFu = true;
      line.sendActorKey = KeyOf(server, speaker);
      visit.Push(line);
    };
    say(visit.player, ask.content);
    for (const Member& member : own->team->users)
      if (!IsPlayed(member.userID)) {
        const Player& other = visit.PlayerWith(member.userID);
        return say(other, WordsOf(other, server.dice));
      }
  });
}

}  // namespace

Team ExpeditionOfCaller(GameServer& server, const Player& caller) {
  DropStale(server);
  for (const Expedition& each : All(server))
    if (IsIn(each.team->users, KeyOf(server, caller))) return *each.team;
  const YiJiTanXianData* suited = nullptr;
  for (const auto [id, ruin] : server.tables.yiJiTanXianDatas)
    if (!suited || ruin->jingjie <= caller.props->JingjieLevel) suited = ruin;
  return *Found(server, *suited, caller, caller.props->ActorName + "的队伍").team;
}

const CastleYiJiInfo* ExplorationOf(const Player& player, int32_t castle) {
  for (const CastleDetailsInfo& each : player.Of<Explorer>().castles)
    if (each.id == castle) return &*each.yiJiInfo;
  return nullptr;
}

void AnswerExpeditions(GameServer& server) {
  server.AtNewDay([&](Player& player) { BeginAnew(server, player); });
  server.AtLogin([&](Visit& visit) {
    for (const auto [id, ruin] : server.tables.yiJiTanXianDatas) TellProgress(visit, *ruin);
    if (const Expedition* own = ExpeditionOf(visit)) Tell(visit, *own->team, Whole);
  });
  server.AfterAnswers(GoOn);
  AnswerTeams(server);
  server.On([&](Visit& visit, const TosActorMultipleInstanceYiJiPointInfo& ask,
                TocActorMultipleInstanceYiJiPointInfo& reply) {
    Expedition& expedition = Running(visit);
    const Team& team = *expedition.team;
    const int32_t index = std::min(ask.index, int32_t(expedition.points.size()) - 1);
    if (ask.yijiFubenID != team.fubenID || index < 0 || index > team.curPoint)
      throw Refusal{RET_FAIL};
    const std::string key = KeyOf(server, visit.player);
    if (index == team.curPoint && PointOf(server, team, index).type == Eye)
      TakeEye(visit, expedition, Find(team.users, &Member::actorKey, key));
    reply.index = index;
    reply.info = See(visit.player, expedition, index, key);
  });
  server.On(&TosFightDuoRenFuBen::fubenTypeFlag, 1,
            [](Visit& visit, const TosFightDuoRenFuBen& ask, TocFightDuoRenFuBen& reply) {
              reply.fightInfo = Fight(visit, ask.fightIndex);
            });
  server.On([&](Visit& visit, const TosMultipleInstanceYiJiPointReward& ask,
                TocMultipleInstanceYiJiPointReward& reply) {
    enum { OfPoint, Every, OfCaptain = 3 };
    const YiJiTanXianData& ruin = RuinWith(server, ask.yijiID);
    if (ask.type == OfCaptain) {
      reply.items = RewardOfCaptain(visit, ruin, ask.index);
    } else {
      const Expedition& expedition = Running(visit);
      const int32_t first = ask.type == OfPoint ? ask.index : 0;
      const int32_t last = ask.type == OfPoint ? ask.index : ruin.Tail() - 1;
      for (int32_t index = std::max(first, 0); index <= last && index < ruin.Tail(); ++index)
        std::ranges::copy(RewardOfPoint(server, visit.player, expedition, index),
                          std::back_inserter(reply.items));
      if (ask.type == OfPoint && reply.items.empty()) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
    }
    visit.Give(reply.items);
    TellProgress(visit, ruin);
  });
}
