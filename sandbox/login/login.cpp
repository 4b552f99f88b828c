#include "config/csvmanager.h"
#include "config/vip.h"
#include "player/records/BattleProperty.h"
#include "protocol/castle.h"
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
#include "sandbox/stats.h"

using namespace GameServerMessage;

bool IsBanned(const Player& player, time_t now, TocEnterGame& refusal);  // gamemaster.cpp

namespace {

constexpr int32_t onlineToday = Paired::PlayerDayTime;  // in seconds

// Sends the player's data. TocEnterGame comes first, because the client creates the player from it.
void Enter(Visit& visit) {
  Player& player = visit.player;
  const CsvManager& tables = visit.server.tables;
  player.props->Power = PowerOf(tables, StatsOf(tables, player, player.chars.at(0)));
  player.props->GMFlag = visit.server.isMaster(player.role->UserID);
  CopySame(*player.props, *player.role);
  visit.Push(TocEnterGame{
      .UserID = player.role->UserID, .ActorID = player.role->ActorID, .Info = player.role});
  visit.PushProps({VQPROPTYPE_MAXMAPID, VQPROPTYPE_NIANLING, VQPROPTYPE_WORLDLEVEL,
                   VQPROPTYPE_ACTORCREATETIME, VQPROPTYPE_MAINCHARAUTOLEVELUPFLAG});
  visit.Push(TocUpdatePropCoupleInfo{.infos = player.pairs});

  visit.Push(TocActorCharData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                              .chars = player.chars,
                              .chuzhanCharIDs = LineUp(player)});
  for (const CharTotalData& character : player.chars) visit.PushStats(character);

  // The first message hasn't enough room for all items, so the rest follows.
  TocPackageAll bags = *player.bags;
  const size_t gear = AddPieces(bags.Equips, player.bags->Equips, 0),
               treasures = AddPieces(bags.MagicWeapons, player.bags->MagicWeapons, 0);
  visit.Push(bags);
  PushPieces(visit, player.bags->Equips, gear, &TocUpdatePackageMul::Equips);
  PushPieces(visit, player.bags->MagicWeapons, treasures, &TocUpdatePackageMul::MagicWeapons);
  visit.Push(TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                 .SkillBooks = player.bags->skillBooks});
  visit.server.TellAll(visit);
  visit.Push(TocUserInfoLoadOK{.bSuccess = true});
}

}  // namespace

void AnswerLogin(GameServer& server) {
  server.On([&server](Visit& visit, const TosEnterGame& ask) {
    if (!server.hasKeys(ask.UserID, ask.mtKey, ask.sKey))
      return visit.Push(TocEnterGame{.errCode = EnterRefusal::LoginIsOver, .Info = RoleInfo{}});
    server.number = ask.ServerID;
    server.EndOtherVisits(visit, ask.UserID);
    server.Load(visit, ask.UserID);
    if (TocEnterGame refusal; visit.player.role && IsBanned(visit.player, server.now(), refusal))
      return visit.Push(refusal);
    if (visit.player.role) {
      constexpr int32_t shortest = 300;
      const VipData* vip = server.tables.vipData.Find(visit.player.props->VipLevel);
      const int32_t longest = (vip ? vip->leaveTime : 8) * 3600;
      const int32_t lastSeen = std::exchange(visit.player.lastSeen, int32_t(server.now()));
      const int32_t away = std::min(visit.player.lastSeen - lastSeen, longest);
      server.Prepare(visit.player);
      visit.RepeatUnheard();  // before anything new is sent, which would be repeated, too
      Enter(visit);
      if (lastSeen == 0 || away < shortest) return;
      visit.Push(server.Roam(visit, away));
      return;
    }
    visit.Push(TocEnterGame{.UserID = ask.UserID,
                            .ActorID = ask.UserID,
                            .errCode = EnterRefusal::NoCharacter,
                            .Info = RoleInfo{.ActorID = ask.UserID}});
  });
  server.On([&server](Visit& visit, const TosSetChar& ask, TocSetChar& reply) {
    if (visit.player.role || !ask.userID || ask.userID != visit.UserID())
      throw Refusal{QuorinProto::RET_FAIL};
    if (server.names.contains(ask.Name)) {
      reply.errCode = QuorinProto::RET_USER_NAME_HAS_BEEN_USED;
      return;
    }
    visit.player = NewPlayer(server.tables, ask, server.progressOf(ask.userID), int(server.now()));
    server.names.insert(ask.Name);
    reply.actorID = ask.userID;
  });
  server.On([](Visit&, const TosExitGame&, TocExitGame&) {});
  server.AtNewDay([](Player& player) { player.SetPair(onlineToday, 0); });
  server.On([&server](Visit& visit, const TosHeartBeat&, TocHeartBeat& reply) {
    constexpr int32_t longestPause = 60;
    const int32_t now = int32_t(server.now()), passed = now - visit.player.lastSeen;
    if (passed > 0 && passed <= longestPause) visit.AddToPair(onlineToday, passed);
    reply.gameTime = visit.player.lastSeen = now;
  });
}
