// Teams for the ruins: their list, the player's own team and its chat.

#include <algorithm>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/ruinsrows.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/social/others.h"
#include "sandbox/social/people.h"
#include "sandbox/teams/expeditions.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

using enum RuinsOp;

struct Expeditions : wire::Message {
  std::vector<Expedition> all;
  int32_t last{};
  static const wire::Schema schema;
};
MESSAGE(Expeditions, REP(1, all), OPT(2, last));

bool IsIn(const std::vector<Member>& users, const std::string& key) {
  return std::ranges::count(users, key, &Member::actorKey) > 0;
}

Expedition& ExpeditionWith(GameServer& server, int32_t id) {
  for (Expedition& each : AllExpeditions(server))
    if (each.team->teamID == id) return each;
  throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFIND};
}

bool IsSignUpOver(const GameServer& server, const Team& team) {
  return server.now() >= team.createTime + RuinWith(server, team.fubenID).baomingTime;
}

bool IsOpen(const GameServer& server, const Team& team) {
  return team.startTime < 1 && !IsSignUpOver(server, team);
}

void Notify(Visit& visit, const Team& team, RuinsOp what) {
  visit.Push(TocMultipleInstanceTeamOp{.teamID = team.teamID,
                                       .bIsSuccess = true,
                                       .opType = VQTeamOpTYPE_LEAVE,
                                       .fubenID = team.fubenID,
                                       .bKuaFu = true,
                                       .strParam = KeyOf(visit.server, visit.player),
                                       .iParam = int32_t(what),
                                       .fubenTypeFlag = TeamFor::Ruins});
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

// Returns a computer-controlled player without a team who can enter this ruin, or nullptr.
const Player* Wanderer(GameServer& server, const YiJiTanXianData& ruin) {
  const std::vector<const Player*> suited = Listed(server, 1, [&](const Player& other) {
    const int32_t realm = other.props->JingjieLevel;
    const std::string key = KeyOf(server, other);
    const auto isTaken = [&](const Expedition& each) {
      return IsIn(each.team->users, key) || IsIn(each.team->requestUsers, key) ||
             std::ranges::count(each.sentAway, key) > 0;
    };
    return realm >= ruin.jingjie && realm <= ruin.jingjieMax &&
           std::ranges::none_of(AllExpeditions(server), isTaken);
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
  std::erase_if(AllExpeditions(server),
                [=](const Expedition& each) { return each.team->teamID == id; });
}

void DropStale(GameServer& server) {
  std::erase_if(AllExpeditions(server), [&](const Expedition& each) {
    return !HasPlayer(*each.team) && IsSignUpOver(server, *each.team);
  });
}

void OpenTeamsOfOthers(GameServer& server, const YiJiTanXianData& ruin) {
  constexpr int32_t most = 4;
  DropStale(server);
  const auto isOfIt = [&](const Expedition& each) {
    return each.team->fubenID == ruin.id && IsOpen(server, *each.team);
  };
  for (auto count = std::ranges::count_if(AllExpeditions(server), isOfIt); count < most; ++count) {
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
  Tell(visit, team, TeamPart::Header);
}

void GoWithout(GameServer& server, Expedition& expedition, const std::string& key) {
  Team& team = *expedition.team;
  std::erase_if(team.users, [&](const Member& each) { return each.actorKey == key; });
  team.userNum = int32_t(team.users.size());
  const auto next = std::ranges::find_if(team.users, IsPlayed, &Member::userID);
  if (next == team.users.end()) return Disband(server, team.teamID);
  if (team.leaderKey == key) SetCaptain(team, *next);
  ToPlayersOf(server, team, [&](Visit& his) { Tell(his, team, TeamPart::Whole); });
}

// --- What computer-controlled players do ---

void AnswerApplications(Visit& visit) {
  GameServer& server = visit.server;
  std::vector<PropCoupleInfo>& applications = visit.player.Of<Explorer>().applications;
  for (const PropCoupleInfo& application : std::vector(applications)) {
    if (server.now() < application.proNum) continue;
    std::erase_if(applications,
                  [&](const PropCoupleInfo& each) { return each.proType == application.proType; });
    const auto asked = std::ranges::find_if(AllExpeditions(server), [&](const Expedition& each) {
      return each.team->teamID == application.proType;
    });
    if (asked == AllExpeditions(server).end()) continue;
    Team& team = *asked->team;
    if (ExpeditionOf(visit)) {  // he has found another team
      Notify(visit, team, Withdraw);
      continue;
    }
    const bool isFull = std::ssize(team.users) >= RuinWith(server, team.fubenID).maxNumberOfPeople;
    if (isFull || !IsOpen(server, team)) {
      Notify(visit, team, Refuse);
      continue;
    }
    Join(team, MemberOf(server, visit.player, true));
    asked->movedAt = int32_t(server.now());
    Tell(visit, team, TeamPart::Whole);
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
  if (!isHis && !team.requestUsers.empty()) {  // somebody has applied before him
    const Member waiting = team.requestUsers.front();
    team.requestUsers.erase(team.requestUsers.begin());
    Join(team, waiting);
    return Tell(visit, team, TeamPart::Whole);
  }
  const Player* other = known < ruin.maxNumberOfPeople ? Wanderer(server, ruin) : nullptr;
  if (!other) return;
  if (!isHis) {
    Join(team, MemberOf(server, *other, true));
    return Tell(visit, team, TeamPart::Whole);
  }
  team.requestUsers.push_back(MemberOf(server, *other, true));
  Tell(visit, team, TeamPart::Requests);
}

void GoOn(Visit& visit) {
  constexpr int32_t gatherSeconds = 3;
  AnswerApplications(visit);
  GameServer& server = visit.server;
  Expedition* expedition = ExpeditionOf(visit);
  if (!expedition) return;
  Team& team = *expedition->team;
  if (IsTimeUp(server, team)) {
    ToPlayersOf(server, team, [&](Visit& his) {
      SendUnclaimed(his, *expedition);
      Notify(his, team, Dissolve);
    });
    return Disband(server, team.teamID);
  }
  if (team.startTime > 0 || server.now() < expedition->movedAt + gatherSeconds) return;
  expedition->movedAt = int32_t(server.now());
  Gather(visit, *expedition);
}

// --- What the player does ---

void CheckEntry(const Player& player, const YiJiTanXianData& ruin) {
  const int32_t realm = player.props->JingjieLevel;
  if (LevelOf(player) < ruin.lv || realm < ruin.jingjie || realm > ruin.jingjieMax)
    throw Refusal{beyondHisReach};
  if (ProgressOf(player, ruin).times < 1) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVENOTTIMES};
}

void Operate(Visit& visit, const TosMultipleInstanceTeamOp& ask, TocMultipleInstanceTeamOp&) {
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
      if (!IsOpen(server, team)) throw Refusal{RET_MULTIPLEINSTANCE_STARTED};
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
      expedition.sentAway.push_back(ask.strParam);
      std::erase_if(team.requestUsers, isMeant);
      return Tell(visit, team, TeamPart::Requests);
    case Leave:
      if (!IsIn(team.users, own)) throw Refusal{RET_MULTIPLEINSTANCE_YOUNOTHAVETEAM};
      SendUnclaimed(visit, expedition);
      GoWithout(server, expedition, own);
      return;
    case Remove:
      if (ask.strParam == own || team.startTime > 0) throw Refusal{RET_FAIL};
      expedition.sentAway.push_back(ask.strParam);
      std::erase_if(team.users, isMeant);
      team.userNum = int32_t(team.users.size());
      break;
    case HandOver:
      SetCaptain(team, Find(team.users, &Member::actorKey, ask.strParam,
                            RET_MULTIPLEINSTANCE_CANNOTFINDTHISMEMBER));
      break;
    case Rename:
      team.name = ask.roomName;
      return Tell(visit, team, TeamPart::Header);
    case Start:
      if (team.startTime > 0) throw Refusal{RET_MULTIPLEINSTANCE_STARTED};
      return Begin(visit, expedition);
    default:
      throw Refusal{RET_FAIL};
  }
  Tell(visit, team, TeamPart::Whole);
}

void List(Visit& visit, const TosActorMultipleInstanceTeamData& ask,
          TocActorMultipleInstanceTeamData& reply) {
  const YiJiTanXianData& ruin = RuinWith(visit.server, ask.fubenID);
  OpenTeamsOfOthers(visit.server, ruin);
  TellProgress(visit, ruin);
  for (const Expedition& each : AllExpeditions(visit.server))
    if (each.team->fubenID == ruin.id && IsOpen(visit.server, *each.team))
      reply.infos.push_back(*each.team);
}

void Create(Visit& visit, const TosCreateMultipleInstanceTeam& ask,
            TocCreateMultipleInstanceTeam&) {
  const YiJiTanXianData& ruin = RuinWith(visit.server, ask.fubenID);
  if (ExpeditionOf(visit)) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVETEAM};
  CheckEntry(visit.player, ruin);
  Tell(visit, *Found(visit.server, ruin, visit.player, ask.name).team, TeamPart::Whole);
}

// Sends the player his team immediately. A reply would be sent only after the server has disbanded
// old teams, so it could show a team that no longer exists.
void ShowOwn(Visit& visit, const TosSelfMultipleInstanceTeamInfo&) {
  const Expedition* own = ExpeditionOf(visit);
  Tell(visit, own ? *own->team : Team{}, TeamPart::Whole);
}

// Sends the player's chat message to his team. A computer-controlled member answers it.
void Talk(Visit& visit, const TosTextInfos& ask) {
  const Expedition* own = ExpeditionOf(visit);
  if (!own) throw Refusal{RET_MULTIPLEINSTANCE_YOUNOTHAVETEAM};
  const auto say = [&](const Player& speaker, const std::string& words) {
    TocTextInfos line = About<TocTextInfos>(speaker);
    line.type = ask.type;
    line.systemType = ask.systemType;
    line.content = words;
    line.bKuaFu = true;
    line.sendActorKey = KeyOf(visit.server, speaker);
    visit.Push(line);
  };
  say(visit.player, ask.content);
  for (const Member& member : own->team->users)
    if (!IsPlayed(member.userID)) {
      const Player& other = visit.PlayerWith(member.userID);
      return say(other, WordsOf(other, visit.server.dice));
    }
}

}  // namespace

std::vector<Expedition>& AllExpeditions(GameServer& server) {
  return server.World().Of<Expeditions>().all;
}

Expedition* ExpeditionOf(GameServer& server, const Player& player) {
  const std::string key = KeyOf(server, player);
  for (Expedition& each : AllExpeditions(server))
    if (IsIn(each.team->users, key)) return &each;
  return nullptr;
}

bool IsTimeUp(const GameServer& server, const Team& team) {
  return team.startTime > 0
             ? server.now() >= team.startTime + RuinWith(server, team.fubenID).limitTime
             : IsSignUpOver(server, team);
}

Team ExpeditionOfCaller(GameServer& server, const Player& caller) {
  DropStale(server);
  for (const Expedition& each : AllExpeditions(server))
    if (IsIn(each.team->users, KeyOf(server, caller))) return *each.team;
  const YiJiTanXianData* suited = nullptr;
  for (const auto [id, ruin] : server.tables.yiJiTanXianDatas)
    if (!suited || ruin->jingjie <= caller.props->JingjieLevel) suited = ruin;
  return *Found(server, *suited, caller, caller.props->ActorName + "的队伍").team;
}

void AnswerRuinsTeams(GameServer& server) {
  server.AfterAnswers(GoOn);
  server.On(&TosActorMultipleInstanceTeamData::fubenTypeFlag, TeamFor::Ruins, List);
  server.On(&TosCreateMultipleInstanceTeam::fubenTypeFlag, TeamFor::Ruins, Create);
  server.On(&TosMultipleInstanceTeamOp::fubenTypeFlag, TeamFor::Ruins, Operate);
  server.On(&TosSelfMultipleInstanceTeamInfo::fubenTypeFlag, TeamFor::Ruins, ShowOwn);
  server.On(&TosTextInfos::type, VQTEXTINFOTYPE_TEAM, Talk);
}
