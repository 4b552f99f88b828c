#pragma once

#include <cstdint>
#include <vector>

#include "core/DateTime.h"
#include "core/GameUpdate.h"
#include "engine/Callback.h"
#include "engine/Component.h"

// The main loop, which connects to the game server and notices a lost connection.
class Main final : public Component {
 public:
  static inline Ref<Main> _instance;
  // Set both to true to let Main connect to the server and then enter the game.
  static inline bool m_bConnect = false, m_bSendEnterGame = false;
  // Becomes true when the player has chosen a game server. Main connects only afterwards.
  static inline bool m_bMainUpdateFlag = false;
  static inline bool m_bIsOtherLogin = false;  // the server kicked the player, so don't reconnect

  // The server's time at the last heartbeat. GetCurrentTime adds the seconds since then.
  int GetGameServerTime() const { return m_nServerTime; }
  int GetCurrentTime() const { return m_nServerTime + currentHeartTime; }
  void SetGameServerTime(int gameTime);
  int GetUnityTicksInTwoServerTimeJIange() const;  // seconds since the last heartbeat's reply

  DateTime GetGameServerTimeDateTime() const;  // GetGameServerTime() as date and time in China
  int GetGameServerWeekDay() const;            // 0 is Sunday; a new day begins at 6:00

  void OnConnectedToServer();  // despite its name, connects again and enters the game

  bool bstarttimer_reconnet = false;  // waits for the reply to the request to enter the game
  int m_nConnectTimes = 0;            // how often the player has tried to reconnect

  // MainEventHandler's functions run in every frame, until CacheEventHandler lists them.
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
