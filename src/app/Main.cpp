/*
 * Drives the connection to the game server from the frame loop. OnConnectedToServer only sets two
 * flags. Update uses up the first to begin connecting, and Watch uses up the second to enter the
 * game once the connection stands. Apart from the clock, all this waits for m_bMainUpdateFlag.
 */
#include "core/Main.h"

#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/PlayerInfoForSocket.h"

using Varne::GlobleIPConfig;
using Varne::NetRunTime;

void Main::OnConnectedToServer() {
  m_bConnect = m_bSendEnterGame = true;
}

void Main::SetGameServerTime(int gameTime) {
  m_nServerTime = gameTime;
  currentHeartTime = 0;
}

void Main::Update(float frameTime) {
  timer += frameTime;
  if (timer >= 1) {
    // Keeps the fraction: 1.2 leaves 0.2. A long frame counts one second now and the rest in later
    // frames.
    timer -= 1;
    ++currentHeartTime;
  }
  if (!m_bMainUpdateFlag) return;

  NetRunTime& net = *NetRunTime::Inst;
  net.SingletonBeforeUpdate(frameTime);
  // The exchange comes first, so the request is used up even if the connection already stands.
  if (std::exchange(m_bConnect, false) && !net.IsConnected()) {
    net.ReConnectSever(GlobleIPConfig::s_LoginServer, GlobleIPConfig::s_GameServerPort, 5);
    bstartconnet01 = true;
    timer_connet01 = 0;
  }
  Watch(frameTime);
  if (net.IsConnected())
    KeepAlive(frameTime);
  else if (net.GetAgainNum() < 1 && !m_bIsOtherLogin)
    onReconnectOffer.Fire();
}

void Main::LateUpdate() {
  NetRunTime::Inst->SingletonAfterUpdate();
}

void Main::Watch(float frameTime) {
  NetRunTime& net = *NetRunTime::Inst;
  if (net.IsConnected()) bstartconnet01 = false;
  // The time is added only while an attempt is running, because && stops at a false flag.
  if (bstartconnet01 && (timer_connet01 += frameTime) >= 5) {
    bstartconnet01 = false;
    net.StopServerConnect();
    onNotice.Fire("链接失败");
  }

  if (m_bSendEnterGame && net.IsConnected()) {
    m_bIsOtherLogin = m_bSendEnterGame = false;
    const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
    LogicModel::Instance->CTosEnterGame(player.userID, player.mtKey, player.sKey,
                                        GlobleIPConfig::currentServerData.id);
    bstarttimer_reconnet = true;
    timer_reconnet = 0;
  }
  if (bstarttimer_reconnet && (timer_reconnet += frameTime) >= 10) {
    timer_reconnet = 0;
    net.StopServerConnect();
    onNotice.Fire("未知异常");
  }
}

void Main::KeepAlive(float frameTime) {
  if ((m_nClientSendHearBeatTimeCount += frameTime) <= 10) return;
  m_nClientSendHearBeatTimeCount = 0;
  LogicModel::Instance->CTosHeartBeat();
}
