/*
 * Carries a login from the request to enter the game to the first heartbeat. The entry reply fills
 * in the player's data or notes that he has no character. Creating one only sets a flag here, and
 * sends nothing. Once the user info has loaded, the player counts as in the game.
 */
#include "core/Main.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/fight.h"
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
  // Codes 6 and 1486 mark the player as having no character, so no notice appears. Another error,
  // such as 7, leaves this true and fires it.
  player.hasCharacter = reply.errCode != 6 && reply.errCode != 1486;
  if (reply.errCode == 0)
    player.SetPlayerInfo(reply);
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
