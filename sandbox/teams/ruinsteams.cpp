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

Member MemberOf(const GameServer& server, const Player& player) {
  return MemberOf(server, player, /*isAcross=*/true);  // members may come from all servers
}

bool IsIn(const std::vector<Member>& users, const Player& player) {
  return std::ranges::count(users, player.role->ActorID, &Member::userID) > 0;
}

Expedition* ExpeditionWith(GameServer& server, int32_t id) {
  for (Expedition& each : AllExpeditions(server))
    if (each.team->teamID == id) return &each;
  return nullptr;
}

bool IsSignUpOver(const GameServer& server, const Team& team) {
  return server.now() >= team.createTime + RuinWith(server, team.fubenID).baomingTime;
}

bool IsOpen(const GameServer& server, const Team& team) {
  return team.startTime < 1 && !IsSignUpOver(server, team);
}

// Tells the player what has happened to him and a team. `opType` has no meaning for teams that
// explore ruins: it is always the same, and iParam says what they do.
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

void RemoveFrom(Team& team, const std::string& key) {
  std::erase_if(team.users, [&](const Member& each) { return each.actorKey == key; });
  team.userNum = int32_t(team.users.size());
}

// Creates a team for a ruin, with one member.
Expedition& OpenTeam(GameServer& server, const YiJiTanXianData& ruin, const Player& leader,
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
  Join(team, MemberOf(server, leader));
  SetCaptain(team, team.users[0]);
  expedition.othersMovedAt = team.createTime;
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
const Player* FreePlayerFor(GameServer& server, const YiJiTanXianData& ruin) {
  const std::vector<const Player*> suited = Listed(server, 1, [&](const Player& other) {
    const int32_t realm = other.props->JingjieLevel;
    const std::string key = KeyOf(server, other);
    const auto isTaken = [&](const Expedition& each) {
      return IsIn(each.team->users, other) || IsIn(each.team->requestUsers, other) ||
             std::ranges::count(each.sentAway, key) > 0;
    };
    return realm >= ruin.jingjie && realm <= ruin.jingjieMax &&
           std::ranges::none_of(AllExpeditions(server), isTaken);
  });
  return suited.empty() ? nullptr : suited[0];
}

// Disbands a team. Members who are real players get their unclaimed rewards by mail.
void Disband(GameServer& server, const Expedition& expedition) {
  WithPlayersOf(server, *expedition.team, [&](Visit& his) {
    SendUnclaimed(his, expedition);
    Notify(his, *expedition.team, Dissolve);
  });
  const int32_t id = expedition.team->teamID;
  std::erase_if(AllExpeditions(server),
                [=](const Expedition& each) { return each.team->teamID == id; });
}

// Disbands teams of computer-controlled players that haven't started in time.
void DropStale(GameServer& server) {
  std::erase_if(AllExpeditions(server), [&](const Expedition& each) {
    const bool hasPlayer = std::ranges::any_of(each.team->users, IsRealPlayer, &Member::userID);
    return !hasPlayer && IsSignUpOver(server, *each.team);
  });
}

// Lets computer-controlled players open teams until the player can choose between four.
void OpenTeamsOfOthers(GameServer& server, const YiJiTanXianData& ruin) {
  constexpr int32_t teams = 4;
  DropStale(server);
  const auto canBeJoined = [&](const Expedition& each) {
    return each.team->fubenID == ruin.id && IsOpen(server, *each.team);
  };
  for (auto count = std::ranges::count_if(AllExpeditions(server), canBeJoined); count < teams;
       ++count) {
    const Player* leader = FreePlayerFor(server, ruin);
    if (!leader) return;
    Team& team = *OpenTeam(server, ruin, *leader, leader->props->ActorName + "的队伍").team;
    const bool hasSecond = count % 2 == 1;  // every other team has a second member
    if (const Player* other = hasSecond ? FreePlayerFor(server, ruin) : nullptr)
      Join(team, MemberOf(server, *other));
  }
}

// A real player enters the ruin with his team. This uses up one of his attempts, if he has any.
void Enter(Visit& visit, const Team& team) {
  const YiJiTanXianData& ruin = RuinWith(visit.server, team.fubenID);
  CastleYiJiInfo& progress = ProgressOf(visit.player, ruin);
  progress.times = std::max(progress.times - 1, 0);  // he may have used the last since he applied
  visit.player.Of<Explorer>().teamID = team.teamID;
  visit.player.Of<Explorer>().points.clear();
  TellProgress(visit, ruin);
  Tell(visit, team, TeamPart::Header);
  const bool isCaptain = team.leaderKey == KeyOf(visit.server, visit.player);
  if (!isCaptain) Notify(visit, team, Start);  // the captain hears it as the reply to his request
}

void Begin(GameServer& server, Expedition& expedition) {
  Team& team = *expedition.team;
  team.requestUsers.clear();  // those who still wanted to join are too late
  team.startTime = int32_t(server.now());
  expedition.othersMovedAt = team.startTime;  // the next move comes some seconds after this
  WithPlayersOf(server, team, [&](Visit& his) { Enter(his, team); });
}

void AnswerApplication(Visit& visit, int32_t teamID) {
  GameServer& server = visit.server;
  Expedition* asked = ExpeditionWith(server, teamID);
  if (!asked) return;
  Team& team = *asked->team;
  if (ExpeditionOf(visit)) return Notify(visit, team, Withdraw);  // he has found another team
  const bool isFull = std::ssize(team.users) >= RuinWith(server, team.fubenID).maxNumberOfPeople;
  const bool wasSentAway = std::ranges::count(asked->sentAway, KeyOf(server, visit.player)) > 0;
  if (isFull || wasSentAway || !IsOpen(server, team)) return Notify(visit, team, Refuse);
  Join(team, MemberOf(server, visit.player));
  asked->othersMovedAt = int32_t(server.now());  // the next player joins some seconds after this
  TellMembers(server, team, TeamPart::Whole);
  Notify(visit, team, Accept);
}

// Answers the player's requests to join teams, each a few seconds after he has made it.
void AnswerApplications(Visit& visit) {
  std::vector<Application>& applications = visit.player.Of<Explorer>().applications;
  std::vector<int32_t> due;
  for (const Application& each : applications)
    if (visit.server.now() >= each.answerAt) due.push_back(each.teamID);
  // Removes them one by one. If an answer fails, the others follow after the next request.
  for (const int32_t teamID : due) {
    std::erase_if(applications, [=](const Application& each) { return each.teamID == teamID; });
    AnswerApplication(visit, teamID);
  }
}

// Returns a computer-controlled player who wants to join, or nullptr.
const Player* Applicant(GameServer& server, const Team& team) {
  const YiJiTanXianData& ruin = RuinWith(server, team.fubenID);
  const ptrdiff_t known = std::ssize(team.users) + std::ssize(team.requestUsers);
  return known < ruin.maxNumberOfPeople ? FreePlayerFor(server, ruin) : nullptr;
}

// Lets a computer-controlled player ask the captain, who is a real player, to let him join.
void ApplyToPlayer(Visit& visit, Team& team) {
  const Player* applicant = Applicant(visit.server, team);
  if (!applicant) return;
  team.requestUsers.push_back(MemberOf(visit.server, *applicant));
  Tell(visit, team, TeamPart::Requests);
}

// Lets a computer-controlled captain accept one more member or, if there are three, start.
void GatherOrStart(GameServer& server, Expedition& expedition) {
  constexpr int32_t membersToStart = 3;
  Team& team = *expedition.team;
  if (std::ssize(team.users) >= membersToStart) return Begin(server, expedition);
  if (!team.requestUsers.empty()) {
    Join(team, team.requestUsers.front());
    team.requestUsers.erase(team.requestUsers.begin());
  } else if (const Player* applicant = Applicant(server, team)) {
    Join(team, MemberOf(server, *applicant));
  } else {
    return;
  }
  TellMembers(server, team, TeamPart::Whole);
}

// Lets others join the player's team, one by one, until it starts. Disbands it if its time is over.
void UpdateTeam(Visit& visit) {
  constexpr int32_t secondsBetweenSteps = 3;
  GameServer& server = visit.server;
  Expedition* expedition = ExpeditionOf(visit);
  if (!expedition) return;
  Team& team = *expedition->team;
  if (IsTimeUp(server, team)) return Disband(server, *expedition);
  const bool hasStarted = team.startTime > 0;
  if (hasStarted || server.now() < expedition->othersMovedAt + secondsBetweenSteps) return;
  // A captain who is a real player accepts members and starts. For others, the server does both.
  const bool isCaptain = team.leaderKey == KeyOf(server, visit.player);
  if (!isCaptain && IsRealPlayer(team.leaderID)) return;
  expedition->othersMovedAt = int32_t(server.now());
  if (isCaptain)
    ApplyToPlayer(visit, team);
  else
    GatherOrStart(server, *expedition);
}

void CheckEntry(const Player& player, const YiJiTanXianData& ruin) {
  const int32_t realm = player.props->JingjieLevel;
  if (LevelOf(player) < ruin.lv || realm < ruin.jingjie || realm > ruin.jingjieMax)
    throw Refusal{beyondHisReach};
  if (ProgressOf(player, ruin).times < 1) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVENOTTIMES};
}

// The player asks to join a team that will explore a ruin. He gets the answer later.
void ApplyTo(Visit& visit, const Team& team) {
  constexpr int32_t secondsToAnswer = 3;
  if (ExpeditionOf(visit)) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVETEAM};
  CheckEntry(visit.player, RuinWith(visit.server, team.fubenID));
  if (!IsOpen(visit.server, team)) throw Refusal{RET_MULTIPLEINSTANCE_STARTED};
  FindOrAdd(visit.player.Of<Explorer>().applications, &Application::teamID, team.teamID).answerAt =
      int32_t(visit.server.now()) + secondsToAnswer;
}

// The player leaves his team. If no real player is left who could lead it, it is disbanded.
void LeaveTeam(Visit& visit, Expedition& expedition) {
  Team& team = *expedition.team;
  const std::string own = KeyOf(visit.server, visit.player);
  if (!IsIn(team.users, visit.player)) throw Refusal{RET_MULTIPLEINSTANCE_YOUNOTHAVETEAM};
  SendUnclaimed(visit, expedition);
  RemoveFrom(team, own);
  const auto next = std::ranges::find_if(team.users, IsRealPlayer, &Member::userID);
  if (next == team.users.end()) return Disband(visit.server, expedition);
  if (team.leaderKey == own) SetCaptain(team, *next);
  TellMembers(visit.server, team, TeamPart::Whole);
}

// The captain accepts a player who has asked to join the team. `key` is that player's key.
void AcceptMember(Visit& visit, Team& team, const std::string& key) {
  if (std::ssize(team.users) >= RuinWith(visit.server, team.fubenID).maxNumberOfPeople)
    throw Refusal{RET_MULTIPLEINSTANCE_FULL};
  Join(team,
       Find(team.requestUsers, &Member::actorKey, key, RET_MULTIPLEINSTANCE_CANNOTFINDPLAYER));
  std::erase_if(team.requestUsers, [&](const Member& each) { return each.actorKey == key; });
  TellMembers(visit.server, team, TeamPart::Whole);
}

void RefuseMember(Visit& visit, Expedition& expedition, const std::string& key) {
  Team& team = *expedition.team;
  expedition.sentAway.push_back(key);
  std::erase_if(team.requestUsers, [&](const Member& each) { return each.actorKey == key; });
  Tell(visit, team, TeamPart::Requests);
}

// The captain removes the member with this key, but not himself, and nobody after the start.
void RemoveMember(Visit& visit, Expedition& expedition, const std::string& key) {
  Team& team = *expedition.team;
  if (key == KeyOf(visit.server, visit.player) || team.startTime > 0) throw Refusal{RET_FAIL};
  const int32_t removed =
      Find(team.users, &Member::actorKey, key, RET_MULTIPLEINSTANCE_CANNOTFINDTHISMEMBER).userID;
  expedition.sentAway.push_back(key);
  RemoveFrom(team, key);
  visit.server.WithPlayerIfReal(removed, [&](Visit& his) { Notify(his, team, Remove); });
  TellMembers(visit.server, team, TeamPart::Whole);
}

void HandOverTo(GameServer& server, Team& team, const std::string& key) {
  SetCaptain(team,
             Find(team.users, &Member::actorKey, key, RET_MULTIPLEINSTANCE_CANNOTFINDTHISMEMBER));
  TellMembers(server, team, TeamPart::Whole);
  server.WithPlayerIfReal(team.leaderID, [&](Visit& his) { Notify(his, team, HandOver); });
}

// Handles what a player does with a team that explores a ruin. Most of it only the captain may do.
void ChangeTeam(Visit& visit, const TosMultipleInstanceTeamOp& ask, TocMultipleInstanceTeamOp&) {
  Expedition* expedition = ExpeditionWith(visit.server, ask.teamID);
  if (!expedition) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFIND};
  Team& team = *expedition->team;
  const RuinsOp what{ask.iParam};
  const bool isForEverybody = what == Apply || what == Withdraw || what == Leave;
  if (!isForEverybody && team.leaderKey != KeyOf(visit.server, visit.player))
    throw Refusal{RET_MULTIPLEINSTANCE_NOTLEADER};
  if (what == Apply) return ApplyTo(visit, team);
  if (what == Leave) return LeaveTeam(visit, *expedition);
  if (what == Accept) return AcceptMember(visit, team, ask.strParam);
  if (what == Refuse) return RefuseMember(visit, *expedition, ask.strParam);
  if (what == Remove) return RemoveMember(visit, *expedition, ask.strParam);
  if (what == HandOver) return HandOverTo(visit.server, team, ask.strParam);
  if (what == Withdraw) {
    std::erase_if(visit.player.Of<Explorer>().applications,
                  [&](const Application& each) { return each.teamID == team.teamID; });
  } else if (what == Rename) {
    team.name = ask.roomName;
    TellMembers(visit.server, team, TeamPart::Header);
  } else if (what == Start) {
    if (team.startTime > 0) throw Refusal{RET_MULTIPLEINSTANCE_STARTED};
    Begin(visit.server, *expedition);
  } else {
    throw Refusal{RET_FAIL};
  }
}

// Lists the teams for a ruin that the player can join. Others open new ones, so that he finds some.
void ListTeams(Visit& visit, const TosActorMultipleInstanceTeamData& ask,
               TocActorMultipleInstanceTeamData& reply) {
  const YiJiTanXianData& ruin = RuinWith(visit.server, ask.fubenID);
  OpenTeamsOfOthers(visit.server, ruin);
  TellProgress(visit, ruin);  // the client also shows how often he can still enter this ruin
  for (const Expedition& each : AllExpeditions(visit.server))
    if (each.team->fubenID == ruin.id && IsOpen(visit.server, *each.team))
      reply.infos.push_back(*each.team);
}

void CreateTeam(Visit& visit, const TosCreateMultipleInstanceTeam& ask,
                TocCreateMultipleInstanceTeam&) {
  const YiJiTanXianData& ruin = RuinWith(visit.server, ask.fubenID);
  if (ExpeditionOf(visit)) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVETEAM};
  CheckEntry(visit.player, ruin);
  Tell(visit, *OpenTeam(visit.server, ruin, visit.player, ask.name).team, TeamPart::Whole);
}

// Sends the player his team at once. It may be disbanded before a reply would be sent.
void ShowOwnTeam(Visit& visit, const TosSelfMultipleInstanceTeamInfo&) {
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
    WithPlayersOf(visit.server, *own->team, [&](Visit& his) { his.Push(line); });
  };
  say(visit.player, ask.content);
  for (const Member& member : own->team->users)
    if (!IsRealPlayer(member.userID)) {
      const Player& other = visit.PlayerWith(member.userID);
      return say(other, WordsOf(other, visit.server.dice));
    }
}

}  // namespace

std::vector<Expedition>& AllExpeditions(GameServer& server) {
  return server.World().Of<Expeditions>().all;
}

Expedition* ExpeditionOf(GameServer& server, const Player& player) {
  for (Expedition& each : AllExpeditions(server))
    if (IsIn(each.team->users, player)) return &each;
  return nullptr;
}

bool IsTimeUp(const GameServer& server, const Team& team) {
  return team.startTime > 0
             ? server.now() >= team.startTime + RuinWith(server, team.fubenID).limitTime
             : IsSignUpOver(server, team);
}

// Returns the team to which a computer-controlled player invites others in the chat, or opens one.
Team ExpeditionOfCaller(GameServer& server, const Player& caller) {
  DropStale(server);
  for (const Expedition& each : AllExpeditions(server))
    if (IsIn(each.team->users, caller)) return *each.team;
  // Chooses the last ruin that he can enter. Whoever calls others can at least enter the first one.
  const YiJiTanXianData* chosen = nullptr;
  for (const auto [id, ruin] : server.tables.yiJiTanXianDatas)
    if (!chosen || ruin->jingjie <= caller.props->JingjieLevel) chosen = ruin;
  return *OpenTeam(server, *chosen, caller, caller.props->ActorName + "的队伍").team;
}

// Registers the handlers of requests about teams that explore ruins.
void AnswerRuinsTeams(GameServer& server) {
  server.AfterAnswers(AnswerApplications);
  server.AfterAnswers(UpdateTeam);
  server.On(&TosActorMultipleInstanceTeamData::fubenTypeFlag, TeamFor::Ruins, ListTeams);
  server.On(&TosCreateMultipleInstanceTeam::fubenTypeFlag, TeamFor::Ruins, CreateTeam);
  server.On(&TosMultipleInstanceTeamOp::fubenTypeFlag, TeamFor::Ruins, ChangeTeam);
  server.On(&TosSelfMultipleInstanceTeamInfo::fubenTypeFlag, TeamFor::Ruins, ShowOwnTeam);
  server.On(&TosTextInfos::type, VQTEXTINFOTYPE_TEAM, Talk);
}
