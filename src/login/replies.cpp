#include "core/Main.h"
#include "engine/Log.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"

Request LogicModel::CTosEnterGame(int userid, const std::string& mtKey, const std::string& sKey,
                                  int serverID) {
  return Send(TosEnterGame{.UserID = userid,
                           .ServerID = serverID,
                           .mtKey = mtKey,
                           .sKey = sKey,
                           .shenfenTime = PlayerInfoForSocket::_instance->playerYear});
}

void LogicModel::STocEnterGame(const TocEnterGame& reply) {
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  Main::_instance->bstarttimer_reconnet = false;
  player.hasCharacter = reply.errCode != 6 && reply.errCode != 1486;
  if (reply.errCode == 0)
    player.playerName = reply.Info->ActorName;
  else if (player.hasCharacter)
    Main::_instance->onNotice.Fire("登陆错误");
}

void LogicModel::STocSet(const TocSetChar& reply) {
  if (reply.errCode == 0)
    Main::m_bSendEnterGame = true;
  else
    Main::_instance->onNotice.Fire("★★★该角色名字已存在★★★");
}

void LogicModel::STocUserInfoLoadOK(const TocUserInfoLoadOK& reply) {
  if (!reply.bSuccess) return;
  PlayerInfoForSocket::_instance->isEnterGame = true;
  CTosHeartBeat();
}

void LogicModel::STocHeartBeat(const TocHeartBeat& reply) {
  Main::_instance->SetGameServerTime(reply.gameTime);
}

void LogicModel::STocUserKicked(const TocUserKicked&) {
  Main::m_bIsOtherLogin = true;
  Main::_instance->onNotice.Fire("登陆失效");
}

void LogicModel::STocErrCode(const TocErrCode& reply) {
  Log::Info("错误码:{}", reply.errtype);
  Main::_instance->onNotice.Fire(fmt::format("错误码{}", reply.errtype));
}
