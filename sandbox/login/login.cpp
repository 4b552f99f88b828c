#include "config/csvmanager.h"
#include "config/vip.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"
#include "sandbox/items/bags.h"
#include "sandbox/newplayers.h"
#include "sandbox/pairs.h"
#include "sandbox/partners/partners.h"
#include "sandbox/social/others.h"
#include "sandbox/stats.h"

using namespace GameServerMessage;

std::optional<TocEnterGame> RefusalIfBanned(const Player& player, time_t now);  // gamemaster.cpp

namespace {

constexpr int32_t onlineToday = Paired::PlayerDayTime;  // in seconds

// The first message has no room for all equipment, nor for skill books, so other messages follow.
void PushBags(Visit& visit) {
  const TocPackageAll& bags = *visit.player.bags;
  TocPackageAll first{.Items = bags.Items, .BaoShis = bags.BaoShis};
  const size_t gearSent = AddPieces(first.Equips, bags.Equips, /*from=*/0);
  const size_t treasuresSent = AddPieces(first.MagicWeapons, bags.MagicWeapons, /*from=*/0);
  visit.Push(first);
  PushPieces(visit, bags.Equips, gearSent, &TocUpdatePackageMul::Equips);
  PushPieces(visit, bags.MagicWeapons, treasuresSent, &TocUpdatePackageMul::MagicWeapons);
  visit.Push(
      TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .SkillBooks = bags.skillBooks});
}

// Updates the properties that depend on other data, and the copies of all properties in `role`.
void RefreshProps(const GameServer& server, Player& player) {
  const BattleProperty stats = StatsOf(server.tables, player, player.chars.at(0));
  player.props->Power = PowerOf(server.tables, stats);
  player.props->GMFlag = server.isMaster(player.role->UserID);
  CopySame(*player.props, *player.role);
}

// Sends the player's data. TocEnterGame comes first, because the client creates the player from it.
void PushPlayer(Visit& visit) {
  const Player& player = visit.player;
  visit.Push(TocEnterGame{
      .UserID = player.role->UserID, .ActorID = player.role->ActorID, .Info = player.role});
  visit.PushProps({VQPROPTYPE_MAXMAPID, VQPROPTYPE_NIANLING, VQPROPTYPE_WORLDLEVEL,
                   VQPROPTYPE_ACTORCREATETIME, VQPROPTYPE_MAINCHARAUTOLEVELUPFLAG});
  visit.Push(TocUpdatePropCoupleInfo{.infos = player.pairs});
  visit.Push(TocActorCharData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                              .chars = player.chars,
                              .chuzhanCharIDs = LineUp(player)});
  for (const CharTotalData& character : player.chars) visit.PushStats(character);
  PushBags(visit);
  visit.server.PushLoginData(visit);
}

// The notice that a beginner reads over his first fight. "#" ends a line, the first is the title.
constexpr const char* welcome =
    "初到青竹山#　　山道上野兽多，见了生人就扑。打输了也不要紧，歇口气再来。"
    "#　　性情与所好，各随本心，不分强弱。#　　大师兄在旁边等你，听他说两句再走。";

// Sends a player his data, and gives him what his party has won in automatic fights meanwhile.
void Resume(Visit& visit) {
  GameServer& server = visit.server;
  Player& player = visit.player;
  const int32_t now = int32_t(server.now());
  const int32_t lastSeen = std::exchange(player.lastSeen, now);
  server.Prepare(player);
  visit.RepeatUnheard();  // before anything new is sent, which would be repeated, too
  RefreshProps(server, player);
  PushPlayer(visit);
  const bool isNew = lastSeen == 0;
  if (isNew && player.progress == int32_t(Progress::Beginner))
    visit.Push(TocSendNotice{.notice = welcome});
  visit.Push(TocUserInfoLoadOK{.bSuccess = true});
  constexpr int32_t shortestAbsence = 300, hour = 3600;
  const int32_t longestAbsence = server.tables.vipData[player.props->VipLevel].leaveTime * hour;
  if (isNew || now - lastSeen < shortestAbsence) return;
  visit.Push(server.FightAutomatically(visit, std::min(now - lastSeen, longestAbsence)));
}

// Logs a player in. If he has no character yet, the client is told to create one.
void EnterGame(Visit& visit, const TosEnterGame& ask) {
  GameServer& server = visit.server;
  if (!server.hasKeys(ask.UserID, ask.mtKey, ask.sKey))
    return visit.Push(TocEnterGame{.errCode = EnterRefusal::LoginIsOver, .Info = RoleInfo{}});
  server.number = ask.ServerID;  // all servers in the client's list are this one
  server.EndOtherVisits(visit, ask.UserID);
  server.Load(visit, ask.UserID);
  if (!visit.player.role)
    return visit.Push(TocEnterGame{.UserID = ask.UserID,
                                   .ActorID = ask.UserID,
                                   .errCode = EnterRefusal::NoCharacter,
                                   .Info = RoleInfo{.ActorID = ask.UserID}});
  if (const auto refusal = RefusalIfBanned(visit.player, server.now())) return visit.Push(*refusal);
  visit.player.Of<ChosenServer>().number = ask.ServerID;
  Resume(visit);
}

void CreateCharacter(Visit& visit, const TosSetChar& ask, TocSetChar& reply) {
  GameServer& server = visit.server;
  const bool isLoggedIn = visit.UserID() != 0 && ask.userID == visit.UserID();
  if (!isLoggedIn || visit.player.role) throw Refusal{QuorinProto::RET_FAIL};
  if (server.names.contains(ask.Name)) {
    reply.errCode = QuorinProto::RET_USER_NAME_HAS_BEEN_USED;  // the client expects it here
    return;
  }
  visit.player = NewPlayer(server.tables, ask, server.progressOf(ask.userID), int(server.now()));
  server.names.insert(ask.Name);
  reply.actorID = ask.userID;  // a user has only one character, which has the same id
}

// After a longer pause between two heartbeats, the player was offline meanwhile.
void CountOnlineTime(Visit& visit, const TosHeartBeat&, TocHeartBeat& reply) {
  constexpr int32_t longestPause = 60;
  const int32_t now = int32_t(visit.server.now()), passed = now - visit.player.lastSeen;
  if (passed > 0 && passed <= longestPause) visit.AddToValue(onlineToday, passed);
  reply.gameTime = visit.player.lastSeen = now;
}

}  // namespace

// Registers all that the server does about logging in.
void AnswerLogin(GameServer& server) {
  server.On(EnterGame);
  server.On(CreateCharacter);
  server.On([](Visit&, const TosExitGame&, TocExitGame&) {});
  server.On(CountOnlineTime);
  server.AtNewDay([](Player& player) { player.SetValue(onlineToday, 0); });
}
