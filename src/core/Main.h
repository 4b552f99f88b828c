#pragma once

#include <cstdint>
#include <vector>

#include "core/DateTime.h"
#include "core/GameUpdate.h"
#include "engine/Callback.h"
#include "engine/Component.h"

// The main loop: keeps the game's clock, connects to the game server and enters the game when the
// login asks for it, sends heartbeats and notices a lost connection. There is one for the whole
// run.
class Main final : public Component {
 public:
  static inline Ref<Main> _instance;
  // Requests of other classes. The next frame does what they ask for, and resets them.
  static inline bool m_bConnect = false, m_bSendEnterGame = false;
  static inline bool m_bMainUpdateFlag = false;  // set by the login; until then only the clock runs
  static inline bool m_bIsOtherLogin = false;  // the player was kicked: the client won't reconnect

  // The server's time in seconds: as of the last heartbeat, and estimated for now.
  int GetGameServerTime() const { return m_nServerTime; }
  int GetCurrentTime() const { return m_nServerTime + currentHeartTime; }
  void SetGameServerTime(int gameTime);
  int GetUnityTicksInTwoServerTimeJIange() const;  // seconds since the last heartbeat's answer

  // The time of the last heartbeat's answer, in China.
  DateTime GetGameServerTimeDateTime() const;
  int GetGameServerWeekDay() const;  // 0 is Sunday; the game's day begins at six

  // Connects again and enters the game again.
  void OnConnectedToServer();

  bool bstarttimer_reconnet = false;  // the answer to the enter-game request is awaited
  int m_nConnectTimes = 0;            // how often the player asked for a new connection

  // Callbacks for every frame, and those that the next frame removes from them.
  std::vector<Callback<>> MainEventHandler, CacheEventHandler;

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnFrame(float frameTime) override;
  void OnFrameEnd() override;

 private:
  void TickClock(float frameTime);
  void Connect();
  void WatchConnecting(float frameTime);
  void RunHandlers();
  void EnterGame();
  void WatchEntering(float frameTime);
  void SendHeartBeat(float frameTime);
  void OfferReconnect();

  GameUpdate m_GameUpdate;
  float frameSeconds = 0;
  int m_nServerTime = 0, currentHeartTime = 0;
  uint32_t tick0 = 0;
  float timer = 0;
  bool bstartconnet01 = false;
  float timer_connet01 = 0, timer_reconnet = 0;
  float m_nClientSendHearBeatTimeCount = 0;
  uint32_t m_nPreClientSendHearBeatTime = 0;
  int unansweredHeartBeats = 0;
};
