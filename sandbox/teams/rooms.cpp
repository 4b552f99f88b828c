#include <algorithm>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "player/CharacterData.h"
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

constexpr int32_t joinSeconds = 2, patience = 300;
constexpr const char* password = "888";

struct Rooms : wire::Message {
  std::vector<Team> all;
  int32_t last{};
  std::vector<Member> sentAway;  // players whom the captain has removed from his present room
  static const wire::Schema schema;
};
MESSAGE(Rooms, REP(1, all), OPT(2, last), REP(3, sentAway));

bool IsIn(const Team& room, int32_t actor) {
  return std::ranges::count(room.users, actor, &Member::userID) > 0;
}

Team* RoomOf(Visit& visit) {
  std::vector<Team>& all = visit.server.World().Of<Rooms>().all;
  const int32_t actor = visit.player.role->ActorID;
  const auto room = std::ranges::find_if(all, [=](const Team& each) { return IsIn(each, actor); });
  return room == all.end() ? nullptr : &*room;
}

Team& RoomWith(GameServer& server, int32_t id) {
  return Find(server.World().Of<Rooms>().all, &Team::teamID, id, RET_MULTIPLEINSTANCE_CANNOTFIND);
}

void Tell(Visit& visit, Team room) {
  Renew(visit, room);
  visit.Push(TocSelfMultipleInstanceTeamInfo{.info = room, .bKuaFu = room.bKuaFu});
}

void Add(GameServer& server, Team& room, const Player& player) {
  room.users.push_back(MemberOf(server, player, room.bKuaFu));
  room.userNum = int32_t(room.users.size());
  room.createTime = int32_t(server.now());  // the time of the last change
}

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

Team Everybody(GameServer& server) {
  Team known;
  for (const Team& room : server.World().Of<Rooms>().all)
    std::ranges::copy(room.users, std::back_inserter(known.users));
  return known;
}

void DropStale(GameServer& server) {
  std::erase_if(server.World().Of<Rooms>().all, [&](const Team& room) {
    return std::ranges::none_of(room.users, IsPlayed, &Member::userID) &&
           server.now() > room.createTime + patience;
  });
}

// Lets computer-controlled players open rooms for this dungeon, one of them with a password.
void OpenRoomsOfOthers(GameServer& server, const FubenData& dungeon) {
  constexpr int32_t most = 3;
  std::vector<Team>& all = server.World().Of<Rooms>().all;
  DropStale(server);
  Team known = Everybody(server);
  bool hasLocked = std::ranges::any_of(all, [&](const Team& room) {
    return room.fubenID == dungeon.fubenid && room.psw == password;
  });
  for (auto count = std::ranges::count(all, dungeon.fubenid, &Team::fubenID);
       count < most || !hasLocked; ++count) {
    const Player* leader = Newcomer(server, known, dungeon.lv);
    if (!leader) return;
    const std::string& name = leader->props->ActorName;
    const bool isLocked = count > 0 && !std::exchange(hasLocked, true);
    Team& room = Open(server, dungeon.fubenid, *leader,
                      isLocked ? std::string("口令") + password : name + "的队伍", true);
    if (isLocked) room.psw = password;
    known.users.push_back(room.users[0]);
    if (count != 2) continue;
    if (const Player* friendOfHis = Newcomer(server, known, dungeon.lv)) {
      Add(server, room, *friendOfHis);
      known.users.push_back(room.users[1]);
    }
  }
}

TocFightFuBen Explore(Visit& visit, const Team& room, const FubenData& dungeon) {
  GameServer& server = visit.server;
  const MapData* map = server.tables.mapData.Find(dungeon.mapid);
  if (!map) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  const bool isPaid = HasAttempt(visit.player, dungeon);
  TocFightFuBen run{.fubenType = VQINSTANCETYPE_MULTIPLE, .fubenid = dungeon.fubenid};
  run.failIndex = -1;
  int64_t damage = 0;
  for (const int32_t id : map->combatPointIDs) {
    const CombatPoint& point = server.tables.combatPoint[id];
    run.indexs.push_back(int32_t(run.indexs.size()));
    run.fightInfos.push_back(FightTogether(visit, room, point));
    run.fightInfos.back().MapID = map->mapID;  // the client's status bar shows its name
    damage += run.fightInfos.back().curDmg;
    if (!run.fightInfos.back().IsSuccess) {
      run.failIndex = run.indexs.back();
      break;
    }
    run.fightRewards.push_back(isPaid ? server.Pay(visit, point)
                                      : TocFightReward{.IsSuccess = true, .props = ActorProps{}});
  }
  visit.Count(TaskManner::DuoRenFuBenLeiJiDmg, damage, dungeon.fubenid);
  if (run.failIndex != -1) {
    // The player keeps what the team won before its defeat, so this uses up his attempt.
    if (isPaid && !run.fightRewards.empty()) UseAttempt(visit, dungeon);
    return run;
  }
  if (isPaid) run.paramRewards = ClearForTeam(visit, dungeon);
  visit.Count(TaskManner::ZuDuiFuebnXTimes);
  return run;
}

// Runs the fight for which the players in this room have gathered, and closes the room.
TocFightDuoRenFuBen FightOut(Visit& visit, const Team& fought) {
  const Team room = fought;
  const FubenData* dungeon = visit.server.tables.fubendata.Find(room.fubenID);
  if (!dungeon) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  TocFightDuoRenFuBen reply{.teamID = room.teamID, .bKuaFu = room.bKuaFu, .fubenID = room.fubenID};
  reply.fightInfo = dungeon->IsTeamBoss() ? AttackTeamBoss(visit, room, room.fubenID)
                                          : Explore(visit, room, *dungeon);
  std::erase_if(visit.server.World().Of<Rooms>().all,
                [&](const Team& each) { return each.teamID == room.teamID; });
  return reply;
}

// The player waits in a room until enough players have joined for a fight. Lets computer-controlled
// players join him. If one of them leads the room, also starts the fight.
void GoOn(Visit& visit) {
  GameServer& server = visit.server;
  Team* room = RoomOf(visit);
  if (!room || server.now() < room->createTime + joinSeconds) return;
  const FubenData* dungeon = server.tables.fubendata.Find(room->fubenID);
  if (std::ssize(room->users) < seatsOfRoom) {
    Team unwanted = Everybody(server);
    std::ranges::copy(server.World().Of<Rooms>().sentAway, std::back_inserter(unwanted.users));
    // Computer-controlled players can't join the player's room if it has a password.
    const bool isOpen = std::string(room->psw).empty() || !IsPlayed(room->leaderID);
    const Player* other = isOpen && dungeon ? Newcomer(server, unwanted, dungeon->lv) : nullptr;
    if (!other) return;
    Add(server, *room, *other);
    return Tell(visit, *room);
  }
  constexpr int32_t readySeconds = 6;
  if (!IsPlayed(room->leaderID) && server.now() >= room->createTime + readySeconds)
    visit.Push(FightOut(visit, *room));
}

void CheckEntry(const Visit& visit, int32_t id) {
  const CsvManager& tables = visit.server.tables;
  const FubenData* dungeon = tables.fubendata.Find(id);
  if (!dungeon) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  if (dungeon->type != FubenData::OfTeam) return;
  for (const auto [number, place] : tables.castleData)
    if (place->type == WorldMapType::DuoRenFuBen && place->param1 == dungeon->commonID)
      return CheckPlace(visit, *place);
  if (LevelOf(visit.player) < dungeon->lv) throw Refusal{RET_FIGHT_LEVELLIMIT};
}

void Operate(Visit& visit, const TosMultipleInstanceTeamOp& ask) {
  GameServer& server = visit.server;
  const int32_t own = visit.player.role->ActorID;
  Team& room = RoomWith(server, ask.teamID);
  const auto checkCaptain = [&] {
    if (room.leaderID != own) throw Refusal{RET_MULTIPLEINSTANCE_NOTLEADER};
  };
  switch (ask.opType) {
    case VQTeamOpTYPE_ENTER:
      if (IsIn(room, own)) throw Refusal{RET_MULTIPLEINSTANCE_YOUHAVETEAM};
      // Players can only join the rooms of computer-controlled captains, because a real captain may
      // leave the game and never start the fight.
      if (IsPlayed(room.leaderID)) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFIND};
      if (std::ssize(room.users) >= seatsOfRoom) throw Refusal{RET_MULTIPLEINSTANCE_FULL};
      if (std::string(room.psw) != ask.psw) throw Refusal{RET_MULTIPLEINSTANCE_PSWISNOTRIGHT};
      CheckEntry(visit, room.fubenID);
      LeaveRoom(visit);
      Add(server, RoomWith(server, ask.teamID), visit.player);
      break;
    case VQTeamOpTYPE_LEAVE:
      return LeaveRoom(visit);
    case VQTeamOpTYPE_KICK:
      checkCaptain();
      server.World().Of<Rooms>().sentAway.push_back(Find(
          room.users, &Member::userID, ask.actorID, RET_MULTIPLEINSTANCE_CANNOTFINDTHISMEMBER));
      std::erase_if(room.users, [&](const Member& each) { return each.userID == ask.actorID; });
      room.userNum = int32_t(room.users.size());
      room.createTime = int32_t(server.now());
      break;
    case VQTeamOpTYPE_INVITE: {
      const Player& guest = visit.PlayerWith(ask.actorID);
      if (IsIn(Everybody(server), ask.actorID)) throw Refusal{RET_MULTIPLEINSTANCE_INVITERHAVETEAM};
      if (std::ssize(room.users) >= seatsOfRoom) throw Refusal{RET_MULTIPLEINSTANCE_FULL};
      Add(server, room, guest);
      break;
    }
    case VQTeamOpTYPE_MODIFY:
      checkCaptain();
      room.name = ask.roomName;
      room.psw = ask.psw;
      break;
    default:
      throw Refusal{RET_FAIL};
  }
  Tell(visit, RoomWith(server, ask.teamID));
}

}  // namespace

void LeaveRoom(Visit& visit) {
  Team* room = RoomOf(visit);
  if (!room) return;
  std::erase_if(room->users,
                [&](const Member& each) { return each.userID == visit.player.role->ActorID; });
  std::erase_if(visit.server.World().Of<Rooms>().all, [](const Team& each) {
    return std::ranges::none_of(each.users, IsPlayed, &Member::userID) && IsPlayed(each.leaderID);
  });
}

Member MemberOf(const GameServer& server, const Player& player, bool isAcross) {
  Member member = About<Member>(player);
  if (isAcross) member.actorKey = KeyOf(server, player);
  return member;
}

void Renew(const Visit& visit, Team& team) {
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

Team RoomOfCaller(GameServer& server, const Player& caller) {
  DropStale(server);
  for (const Team& room : server.World().Of<Rooms>().all)
    if (IsIn(room, caller.role->ActorID)) return room;
  const FubenData* suited = nullptr;
  for (const auto [id, dungeon] : server.tables.fubendata)
    if (dungeon->type == FubenData::OfTeam && id == dungeon->commonID &&
        (!suited || dungeon->lv <= caller.chars.at(0).mainData->lv))
      suited = dungeon;
  return Open(server, suited->fubenid, caller, caller.props->ActorName + "的队伍", true);
}

TocFight FightTogether(Visit& visit, const Team& team, const CombatPoint& point, int64_t bossHp) {
  GameServer& server = visit.server;
  ::Fight fight = Arena::Of(server, visit.player);
  fight.combatPoint = &point;
  fight.bossHp = float(bossHp);
  if (team.users.size() > 1) {
    fight.party.clear();
    for (const Member& member : team.users) {
      const Player& player = visit.PlayerWith(member.userID);
      fight.party.push_back(Fighter(server.tables, player, player.chars.at(0)));
    }
  }
  TocFight record = Arena::Run(fight, [](CharacterManager&) {});
  // Adds the other players' names and looks, which the fight simulator doesn't know.
  if (team.users.size() > 1)
    for (size_t i = 0; i < std::min(record.selfIDs.size(), team.users.size()); ++i)
      Arena::Portray({&record.selfIDs[i], 1}, visit.PlayerWith(team.users[i].userID));
  return record;
}

void AnswerRooms(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AfterAnswers(GoOn);
  server.AtLogin([](Visit& visit) {
    const Team* room = RoomOf(visit);
    if (room && visit.server.now() > room->createTime + patience) LeaveRoom(visit);
  });
  server.On(&TosActorMultipleInstanceTeamData::fubenTypeFlag, TeamFor::Dungeon,
            [&](Visit& visit, const TosActorMultipleInstanceTeamData& ask,
                TocActorMultipleInstanceTeamData& reply) {
              const FubenData* dungeon = tables.fubendata.Find(ask.fubenID);
              if (!dungeon) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
              OpenRoomsOfOthers(server, *dungeon);
              // Sends the player's own room separately, because the list doesn't contain it.
              if (const Team* own = RoomOf(visit); own && own->fubenID == ask.fubenID)
                Tell(visit, *own);
              // Lists only the rooms of computer-controlled captains, because a real captain may
              // leave the game and never start the fight.
              for (const Team& room : server.World().Of<Rooms>().all) {
                if (room.fubenID != ask.fubenID || std::ssize(room.users) >= seatsOfRoom ||
                    IsPlayed(room.leaderID) || IsIn(room, visit.player.role->ActorID))
                  continue;
                reply.infos.push_back(room);
                if (!std::string(room.psw).empty()) reply.infos.back().psw = "*";
              }
            });
  server.On(&TosSelfMultipleInstanceTeamInfo::fubenTypeFlag, TeamFor::Dungeon,
            [](Visit& visit, const TosSelfMultipleInstanceTeamInfo&) {
              const Team* own = RoomOf(visit);
              Tell(visit, own ? *own : Team{});
            });
  server.On(
      &TosCreateMultipleInstanceTeam::fubenTypeFlag, TeamFor::Dungeon,
      [&](Visit& visit, const TosCreateMultipleInstanceTeam& ask, TocCreateMultipleInstanceTeam&) {
        CheckEntry(visit, ask.fubenID);
        LeaveRoom(visit);
        server.World().Of<Rooms>().sentAway.clear();
        Tell(visit, Open(server, ask.fubenID, visit.player, ask.name, ask.bKuaFu));
      });
  server.On(&TosMultipleInstanceTeamOp::fubenTypeFlag, TeamFor::Dungeon,
            [](Visit& visit, const TosMultipleInstanceTeamOp& ask, TocMultipleInstanceTeamOp&) {
              Operate(visit, ask);
            });
  server.On(&TosFightDuoRenFuBen::fubenTypeFlag, TeamFor::Dungeon,
            [&](Visit& visit, const TosFightDuoRenFuBen& ask, TocFightDuoRenFuBen& reply) {
              if (ask.teamID == -1) {  // alone against a boss
                const FubenData* dungeon = tables.fubendata.Find(ask.fubenID);
                if (!dungeon || !dungeon->IsTeamBoss()) throw Refusal{RET_FAIL};
                reply.fightInfo = AttackTeamBoss(visit, {}, ask.fubenID);
                return;
              }
              const Team& room = RoomWith(server, ask.teamID);
              if (room.leaderID != visit.player.role->ActorID)
                throw Refusal{RET_MULTIPLEINSTANCE_NOTLEADER};
              reply = FightOut(visit, room);
            });
}
