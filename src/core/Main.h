#pragma once

#include <string>

#include "engine/Event.h"

// Keeps the player on the game server: connects, enters the game, sends heartbeats and notices a
// lost connection. The clock is the server's.
class Main : public Living {
 public:
  static inline Ref<Main> _instance;
  static inline bool m_bConnect, m_bSendEnterGame, m_bIsOtherLogin;
  static inline bool m_bMainUpdateFlag;  // set by the login; until then only the clock runs

  Main() {
    _instance = this;
    m_bConnect = m_bSendEnterGame = m_bIsOtherLogin = m_bMainUpdateFlag = false;
  }

  void OnConnectedToServer();
  void SetGameServerTime(int gameTime);
  int GetCurrentTime() const { return m_nServerTime + currentHeartTime; }

  // The first and the last step of a frame.
  void Update(float frameTime);
  void LateUpdate();

  bool bstarttimer_reconnet = false;   // the answer to the enter-game request is awaited
  Event<const std::string&> onNotice;  // the title of what the player should see
  Event<> onReconnectOffer;

 private:
  void Watch(float frameTime);
  void KeepAlive(float frameTime);

  int m_nServerTime = 0, currentHeartTime = 0;
  float timer = 0;
  bool bstartconnet01 = false;
  float timer_connet01 = 0, timer_reconnet = 0, m_nClientSendHearBeatTimeCount = 0;
};
