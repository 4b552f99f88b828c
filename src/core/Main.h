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
  // If true, the client doesn't reconnect, because the server has kicked the player.
  static inline bool m_bIsOtherLogin = false;

  // GetGameServerTime returns the time that the server has sent with the last heartbeat.
  // GetCurrentTime adds the seconds since then.
  int GetGameServerTime() const { return m_nServerTime; }
  int GetCurrentTime() const { return m_nServerTime + currentHeartTime; }
  void SetGameServerTime(int gameTime);
  int GetUnityTicksInTwoServerTimeJIange() const;  // seconds since the last heartbeat's reply

  // Returns the server's time at the last heartbeat, as date and time in China.
  DateTime GetGameServerTimeDateTime() const;
  int GetGameServerWeekDay() const;  // 0 is Sunday; a new day begins at 6:00

  // Despite its name, this function connects to the server again and enters the game.
  void OnConnectedToServer();

  bool bstarttimer_reconnet = false;  // waits for the reply to the request to enter the game
  int m_nConnectTimes = 0;            // how often the player has tried to reconnect

  // The functions in MainEventHandler are called in every frame. CacheEventHandler lists those that
  // will be removed from MainEventHandler.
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
