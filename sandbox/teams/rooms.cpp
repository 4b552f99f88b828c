#include <algorithm>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "rules/teamdungeons.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/combat/arena.h"
#include "sandbox/dungeons/dungeons.h"
#include "sandbox/map/castles.h"
#include "sandbox/social/others.h"
#include "sandbox/social/people.h"
#include "sandbox/teams/teams.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr const char* password = "888";

struct Rooms : wire::Message {
  std::vector<Team> all;
  int32_t last{};
  std::vector<Member> sentAway;  // players whom captains have removed from their rooms
  static const wire::Schema schema;
};
MESSAGE(Rooms, REP(1, all), OPT(2, last), REP(3, sentAway));

bool IsIn(const Team& room, int32_t actor) {
  return std::ranges::count(room.users, actor, &Member::userID) > 0;
}

bool HasRealCaptain(const Team& room) {
  return IsRealPlayer(room.leaderID);
}

bool HasRealMember(const Team& room) {
  return std::ranges::any_of(room.users, IsRealPlayer, &Member::userID);
}

Team* RoomOf(Visit& visit) {
  for (Team& room : visit.server.World().Of<Rooms>().all)
    if (IsIn(room, visit.player.role->ActorID)) return &room;
  return nullptr;
}

Team& RoomWith(GameServer& server, int32_t id) {
  return Find(server.World().Of<Rooms>().all, &Team::teamID, id, RET_MULTIPLEINSTANCE_CANNOTFIND);
}

void Tell(Visit& visit, Team room) {
  RenewMember(visit, room);
  visit.Push(TocSelfMultipleInstanceTeamInfo{.info = room, .bKuaFu = room.bKuaFu});
}

void Add(GameServer& server, Team& room, const Player& player) {
  room.users.push_back(MemberOf(server, player, room.bKuaFu));
  room.userNum = int32_t(room.users.size());
  room.createTime = int32_t(server.now());  // the time of the last change
}

// Opens a room for a fight in this dungeon. `isAcross`: its members may be from other servers.
Team& Open(GameServer& server, int32_t dungeon, const Player& leader, std::string name,
           bool isAcross) {
  Rooms& rooms = server.World().Of<Rooms>();
  Team& room = rooms.all.emplace_back(Team{.teamID = ++rooms.last,
                                           .fubenID = dungeon,
                                           .leaderID = leader.role->ActorID,
                                           .name = std::move(name),
                                           .psw = "",
                                           .bKuaFu = isAcross});
  Add(server, room, leader);
  return room;
}

// Returns everybody who is in a room, as if they were one team.
Team Everybody(GameServer& server) {
  Team everybody;
  for (const Team& room : server.World().Of<Rooms>().all)
    std::ranges::copy(room.users, std::back_inserter(everybody.users));
  return everybody;
}

// Returns true if nobody has joined the room, or been removed from it, for five minutes.
bool IsStale(const GameServer& server, const Team& room) {
  constexpr int32_t patience = 300;
  return server.now() > room.createTime + patience;  // each change renews createTime
}

// Closes rooms in which only computer-controlled players have waited for a while.
void DropStale(GameServer& server) {
  std::erase_if(server.World().Of<Rooms>().all,
                [&](const Team& room) { return !HasRealMember(room) && IsStale(server, room); });
}

// Lets a computer-controlled player open a room. Returns nullptr if all of them are busy.
Team* OpenRoomOfOther(GameServer& server, const FubenData& dungeon) {
  const Player* leader = Newcomer(server, Everybody(server), dungeon.lv);
  if (!leader) return nullptr;
  return &Open(server, dungeon.fubenid, *leader, leader->props->ActorName + "的队伍",
               /*isAcross=*/true);
}

// Makes sure that this dungeon has a locked room, so that the player can also join one by password.
// If there is none, a computer-controlled player opens it. Its name tells everybody the password.
void EnsureLockedRoom(GameServer& server, const FubenData& dungeon) {
  const auto isLocked = [&](const Team& room) {
    return room.fubenID == dungeon.fubenid && room.psw == password;
  };
  if (std::ranges::any_of(server.World().Of<Rooms>().all, isLocked)) return;
  Team* room = OpenRoomOfOther(server, dungeon);
  if (!room) return;
  room->name = std::string("口令") + password;
  room->psw = password;
}

// Lets others open rooms until this dungeon has at least three, of which one has a password.
void OpenRoomsOfOthers(GameServer& server, const FubenData& dungeon) {
  constexpr int32_t fewestRooms = 3;
  DropStale(server);
  std::vector<Team>& rooms = server.World().Of<Rooms>().all;
  const auto count = [&] { return std::ranges::count(rooms, dungeon.fubenid, &Team::fubenID); };
  if (count() >= fewestRooms) return EnsureLockedRoom(server, dungeon);
  if (count() == 0) OpenRoomOfOther(server, dungeon);  // the first in the list isn't locked
  EnsureLockedRoom(server, dungeon);
  while (count() < fewestRooms)
    if (!OpenRoomOfOther(server, dungeon)) return;  // nobody is free
  // Somebody joins the last of the new rooms, so that it needs only one more player for a fight.
  if (const Player* second = Newcomer(server, Everybody(server), dungeon.lv))
    Add(server, rooms.back(), *second);
}

// Lets the team fight all enemies on a map, one after the other. Returns false if it is defeated.
// Adds the fights to `run`, with the player's rewards if `isPaid`.
bool FightAll(Visit& visit, const Team& room, const MapData& map, bool isPaid, TocFightFuBen& run) {
  for (const int32_t id : map.combatPointIDs) {
    const CombatPoint& point = visit.server.tables.combatPoint[id];
    run.indexs.push_back(int32_t(run.indexs.size()));
    TocFight& fight = run.fightInfos.emplace_back(FightTogether(visit, room, point));
    fight.MapID = map.mapID;  // the client's status bar shows its name
    if (!fight.IsSuccess) return false;
    run.fightRewards.push_back(isPaid ? visit.server.RewardVictory(visit, point)
                                      : TocFightReward{.IsSuccess = true, .props = ActorProps{}});
  }
  return true;
}

// Lets the team explore a dungeon, and counts this for the player's attempts and tasks.
TocFightFuBen Explore(Visit& visit, const Team& room, const FubenData& dungeon) {
  const MapData* map = visit.server.tables.mapData.Find(dungeon.mapid);
  if (!map) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  // The player can also fight without an attempt left, but then he gets nothing.
  const bool isPaid = HasAttempt(visit.player, dungeon);
  TocFightFuBen run{.fubenType = VQINSTANCETYPE_MULTIPLE, .fubenid = dungeon.fubenid};
  const bool isCleared = FightAll(visit, room, *map, isPaid, run);
  run.failIndex = isCleared ? -1 : run.indexs.back();  // -1: no fight was lost
  int64_t damage = 0;
  for (const TocFight& fight : run.fightInfos) damage += fight.curDmg;
  visit.Count(TaskManner::DuoRenFuBenLeiJiDmg, damage, dungeon.fubenid);
  if (isCleared) {
    if (isPaid) run.paramRewards = ClearForTeam(visit, dungeon);  // also uses up his attempt
    visit.Count(TaskManner::ZuDuiFuebnXTimes);
  } else if (isPaid && !run.fightRewards.empty()) {
    UseAttempt(visit, dungeon);  // because he keeps what the team won before its defeat
  }
  return run;
}

// Runs the fight for which the players in this room have gathered, and closes the room.
TocFightDuoRenFuBen FightOut(Visit& visit, const Team& room) {
  const FubenData* dungeon = visit.server.tables.fubendata.Find(room.fubenID);
  if (!dungeon) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  TocFightDuoRenFuBen reply{.teamID = room.teamID, .bKuaFu = room.bKuaFu, .fubenID = room.fubenID};
  reply.fightInfo = dungeon->IsTeamBoss() ? AttackTeamBoss(visit, room, room.fubenID)
                                          : Explore(visit, room, *dungeon);
  std::erase_if(visit.server.World().Of<Rooms>().all,
                [&](const Team& each) { return each.teamID == reply.teamID; });
  return reply;
}

// Returns a computer-controlled player who could join this room, or nullptr.
const Player* GuestFor(GameServer& server, const Team& room) {
  const FubenData* dungeon = server.tables.fubendata.Find(room.fubenID);
  // Nobody can join the player's own room if it has a password.
  const bool isOpen = std::string(room.psw).empty() || !HasRealCaptain(room);
  if (!dungeon || !isOpen) return nullptr;
  Team unwanted = Everybody(server);
  std::ranges::copy(server.World().Of<Rooms>().sentAway, std::back_inserter(unwanted.users));
  return Newcomer(server, unwanted, dungeon->lv);
}

// Lets others join the room in which the player waits. If one of them leads it, starts the fight.
void LetOthersJoin(Visit& visit) {
  constexpr int32_t joinSeconds = 2, readySeconds = 6;
  GameServer& server = visit.server;
  Team* room = RoomOf(visit);
  if (!room || server.now() < room->createTime + joinSeconds) return;
  if (std::ssize(room->users) < seatsOfRoom) {
    const Player* guest = GuestFor(server, *room);
    if (!guest) return;
    Add(server, *room, *guest);
    return Tell(visit, *room);
  }
  if (!HasRealCaptain(*room) && server.now() >= room->createTime + readySeconds)
    visit.Push(FightOut(visit, *room));
}

// Throws a Refusal if the player can't enter this dungeon now.
void CheckEntry(const Visit& visit, int32_t id) {
  const CsvManager& tables = visit.server.tables;
  const FubenData* dungeon = tables.fubendata.Find(id);
  if (!dungeon) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  if (dungeon->type != FubenData::OfTeam) return;  // other types have no conditions here
  // If teams enter the dungeon from a place on the map, only the conditions of this place count.
  for (const auto [number, place] : tables.castleData)
    if (place->type == WorldMapType::DuoRenFuBen && place->param1 == dungeon->commonID)
      return CheckPlace(visit, *place);
  if (LevelOf(visit.player) < dungeon->lv) throw Refusal{RET_FIGHT_LEVELLIMIT};
}

// The player joins a room, in which players gather for a fight.
void EnterRoom(Visit& visit, int32_t id, const std::string& typedPassword) {
  const Team& room = RoomWith(visit.server, id);
  if (IsIn(room, visit.player.role->ActorID)) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVETEAM};
  // Two real players can't fight together here. They would wait in the room without end.
  constexpr int32_t closedToOthers = 1656;
  if (HasRealMember(room)) throw Refusal{closedToOthers};
  if (std::ssize(room.users) >= seatsOfRoom) throw Refusal{RET_MULTIPLEINSTANCE_FULL};
  if (std::string(room.psw) != typedPassword) throw Refusal{RET_MULTIPLEINSTANCE_PSWISNOTRIGHT};
  CheckEntry(visit, room.fubenID);
  LeaveRoom(visit);
  // Looks the room up again, because LeaveRoom may have closed another one and moved the rest.
  Add(visit.server, RoomWith(visit.server, id), visit.player);
}

// Removes a member, who won't come back into this room.
void Kick(GameServer& server, Team& room, int32_t actorID) {
  server.World().Of<Rooms>().sentAway.push_back(
      Find(room.users, &Member::userID, actorID, RET_MULTIPLEINSTANCE_CANNOTFINDTHISMEMBER));
  std::erase_if(room.users, [&](const Member& each) { return each.userID == actorID; });
  room.userNum = int32_t(room.users.size());
  room.createTime = int32_t(server.now());  // the time of the last change
}

void Invite(Visit& visit, Team& room, int32_t actorID) {
  const Player& guest = visit.PlayerWith(actorID);
  if (IsIn(Everybody(visit.server), actorID)) throw Refusal{RET_MULTIPLEINSTANCE_INVITERHAVETEAM};
  if (std::ssize(room.users) >= seatsOfRoom) throw Refusal{RET_MULTIPLEINSTANCE_FULL};
  Add(visit.server, room, guest);
}

// The player enters, leaves or changes a room, in which players gather for a fight.
void ChangeRoom(Visit& visit, const TosMultipleInstanceTeamOp& ask, TocMultipleInstanceTeamOp&) {
  GameServer& server = visit.server;
  Team& room = RoomWith(server, ask.teamID);
  const bool isCaptain = room.leaderID == visit.player.role->ActorID;
  const bool needsCaptain = ask.opType == VQTeamOpTYPE_KICK || ask.opType == VQTeamOpTYPE_MODIFY;
  if (needsCaptain && !isCaptain) throw Refusal{RET_MULTIPLEINSTANCE_NOTLEADER};
  if (ask.opType == VQTeamOpTYPE_LEAVE) return LeaveRoom(visit);
  if (ask.opType == VQTeamOpTYPE_ENTER) {
    EnterRoom(visit, ask.teamID, ask.psw);
  } else if (ask.opType == VQTeamOpTYPE_KICK) {
    Kick(server, room, ask.actorID);
  } else if (ask.opType == VQTeamOpTYPE_INVITE) {
    Invite(visit, room, ask.actorID);
  } else if (ask.opType == VQTeamOpTYPE_MODIFY) {
    room.name = ask.roomName;
    room.psw = ask.psw;
  } else {
    throw Refusal{RET_FAIL};
  }
  // Looks the room up again, because EnterRoom may have closed another one and moved the rest.
  Tell(visit, RoomWith(server, ask.teamID));
}

// Lists a dungeon's rooms that the player can join. All their members are computer-controlled.
void ListRooms(Visit& visit, const TosActorMultipleInstanceTeamData& ask,
               TocActorMultipleInstanceTeamData& reply) {
  GameServer& server = visit.server;
  const FubenData* dungeon = server.tables.fubendata.Find(ask.fubenID);
  if (!dungeon) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  OpenRoomsOfOthers(server, *dungeon);
  // Sends the player's own room separately, because the list doesn't contain it.
  if (const Team* own = RoomOf(visit); own && own->fubenID == ask.fubenID) Tell(visit, *own);
  for (const Team& room : server.World().Of<Rooms>().all) {
    const bool isFull = std::ssize(room.users) >= seatsOfRoom;
    if (room.fubenID != ask.fubenID || isFull || HasRealMember(room)) continue;
    reply.infos.push_back(room);
    if (!std::string(room.psw).empty()) reply.infos.back().psw = "*";
  }
}

void ShowOwnRoom(Visit& visit, const TosSelfMultipleInstanceTeamInfo&) {
  const Team* own = RoomOf(visit);
  Tell(visit, own ? *own : Team{});
}

// The player opens a room, in which others can join him for a fight.
void CreateRoom(Visit& visit, const TosCreateMultipleInstanceTeam& ask,
                TocCreateMultipleInstanceTeam&) {
  CheckEntry(visit, ask.fubenID);
  LeaveRoom(visit);
  // His last room is closed, so whoever he has removed from it may join him again. The list isn't
  // divided by rooms: those whom other captains have removed may come back, too.
  visit.server.World().Of<Rooms>().sentAway.clear();
  Tell(visit, Open(visit.server, ask.fubenID, visit.player, ask.name, ask.bKuaFu));
}

// Starts the fight of a team, or lets the player fight a team's boss alone.
void StartFight(Visit& visit, const TosFightDuoRenFuBen& ask, TocFightDuoRenFuBen& reply) {
  const bool isAlone = ask.teamID == -1;
  if (isAlone) {
    const FubenData* dungeon = visit.server.tables.fubendata.Find(ask.fubenID);
    if (!dungeon || !dungeon->IsTeamBoss()) throw Refusal{RET_FAIL};
    reply.fightInfo = AttackTeamBoss(visit, /*team=*/{}, ask.fubenID);
    return;
  }
  const Team& room = RoomWith(visit.server, ask.teamID);
  if (room.leaderID != visit.player.role->ActorID) throw Refusal{RET_MULTIPLEINSTANCE_NOTLEADER};
  reply = FightOut(visit, room);
}

}  // namespace

// The player leaves the room in which he waits for a fight, if he is in one.
void LeaveRoom(Visit& visit) {
  Team* room = RoomOf(visit);
  if (!room) return;
  const int32_t actor = visit.player.role->ActorID;
  std::erase_if(room->users, [=](const Member& each) { return each.userID == actor; });
  // Closes rooms that a real player has opened and that no real player is in.
  std::erase_if(visit.server.World().Of<Rooms>().all,
                [](const Team& each) { return HasRealCaptain(each) && !HasRealMember(each); });
}

Member MemberOf(const GameServer& server, const Player& player, bool isAcross) {
  Member member = About<Member>(player);
  if (isAcross) member.actorKey = KeyOf(server, player);
  return member;
}

// Renews what the team knows of the player, who may have risen, but keeps the damage he has done.
void RenewMember(const Visit& visit, Team& team) {
  for (Member& member : team.users) {
    if (member.userID != visit.player.role->ActorID) continue;
    const int64_t damage = member.dmg;
    member = MemberOf(visit.server, visit.player, team.bKuaFu);
    member.dmg = damage;
  }
}

const Player* Newcomer(GameServer& server, const Team& team, int32_t level) {
  const Player* nearest = nullptr;
  const auto distance = [=](const Player& player) {
    const int32_t own = player.chars.at(0).mainData->lv;
    return own < level ? (level - own) * 10 : own - level;  // too strong is better than too weak
  };
  for (const Player& other : server.Others())
    if (!IsIn(team, other.role->ActorID) && (!nearest || distance(other) < distance(*nearest)))
      nearest = &other;
  return nearest;
}

// Returns the room to which a computer-controlled player invites others in the chat, or opens one.
Team RoomOfCaller(GameServer& server, const Player& caller) {
  DropStale(server);
  for (const Team& room : server.World().Of<Rooms>().all)
    if (IsIn(room, caller.role->ActorID)) return room;
  // Chooses the last dungeon for which his level is high enough, or the first if it is for none.
  const FubenData* chosen = nullptr;
  for (const auto [id, dungeon] : server.tables.fubendata) {
    const bool isEasiest = dungeon->type == FubenData::OfTeam && id == dungeon->commonID;
    if (isEasiest && (!chosen || dungeon->lv <= LevelOf(caller))) chosen = dungeon;
  }
  return Open(server, chosen->fubenid, caller, caller.props->ActorName + "的队伍",
              /*isAcross=*/true);
}

// Simulates a fight of the main characters of a team, or of a lone player's whole party.
TocFight FightTogether(Visit& visit, const Team& team, const CombatPoint& point, int64_t bossHp) {
  GameServer& server = visit.server;
  ::Fight fight = Arena::Of(server, visit.player);
  fight.combatPoint = &point;
  fight.bossHp = float(bossHp);
  const bool isGroup = team.users.size() > 1;
  if (isGroup) {
    fight.party.clear();
    for (const Member& member : team.users) {
      const Player& player = visit.PlayerWith(member.userID);
      fight.party.push_back(Fighter(server.tables, player, player.chars.at(0)));
    }
  }
  TocFight record = Arena::Run(fight, /*before=*/[](CharacterManager&) {});
  // Adds the other players' names and looks, which the fight simulator doesn't know.
  if (isGroup)
    for (size_t i = 0; i < std::min(record.selfIDs.size(), team.users.size()); ++i)
      Arena::Portray({&record.selfIDs[i], 1}, visit.PlayerWith(team.users[i].userID));
  return record;
}

// Registers the handlers for rooms, in which players gather for a fight in a dungeon.
void AnswerRooms(GameServer& server) {
  server.AfterAnswers(LetOthersJoin);  // while the player waits in a room for a fight
  server.AtLogin([](Visit& visit) {
    const Team* room = RoomOf(visit);
    if (room && IsStale(visit.server, *room)) LeaveRoom(visit);
  });
  server.On(&TosActorMultipleInstanceTeamData::fubenTypeFlag, TeamFor::Dungeon, ListRooms);
  server.On(&TosSelfMultipleInstanceTeamInfo::fubenTypeFlag, TeamFor::Dungeon, ShowOwnRoom);
  server.On(&TosCreateMultipleInstanceTeam::fubenTypeFlag, TeamFor::Dungeon, CreateRoom);
  server.On(&TosMultipleInstanceTeamOp::fubenTypeFlag, TeamFor::Dungeon, ChangeRoom);
  server.On(&TosFightDuoRenFuBen::fubenTypeFlag, TeamFor::Dungeon, StartFight);
}
