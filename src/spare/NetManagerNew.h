#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "engine/Component.h"
#include "engine/Event.h"
#include "net/Connection.h"
#include "protocol/codec.h"

// Connects to an older version of the game server, despite the name of this class.
class NetManagerNew final : public Component {
 public:
  static inline Ref<NetManagerNew> _instance;

  void SendConnect(bool bIsLogin);  // to the login server, or to the game server
  void DisConnect() { connection.reset(); }
  void ReConnect(bool bIsLogin);  // connects again after three seconds
  void Reconect();                // connects to the game server again and enters the game
  bool IsConnect() const { return connection && connection->GetState() == Connection::State::Open; }

  template <class T>
  void SendMessage(const T& message, int rootID, int mainID) {
    SendMessage(T::schema, &message, rootID, mainID);
  }
  static std::string Frame(const wire::Schema& type, const void* message, int rootID, int mainID);
  void CTosHeartBeat();

  template <class T>
  void AddHandler(Living* owner, std::function<void(const T&)> handler) {
    handlers.push_back({&T::schema, {owner, [handler = std::move(handler)](const void* message) {
                                       handler(*static_cast<const T*>(message));
                                     }}});
  }

  int GetGameServerTime() const { return m_nGameServerTime; }
  int GetTicksSinceHeartbeat() const;  // in whole seconds
  // 0 is Sunday.
  int GetGameServerWeekDay() const { return DateTime::InChina(m_nGameServerTime).DayOfWeek(); }

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnFrame(float seconds) override;

 private:
  // Both stand at the beginning of each message to the game server.
  static constexpr int gameRootID = 2, gameMainID = 1;

  struct Handler {
    const wire::Schema* type;
    Callback<const void*> work;
  };

  void SendMessage(const wire::Schema& type, const void* message, int rootID, int mainID);
  void EnterGame();
  void SendHeartBeatInTime(float seconds);

  std::unique_ptr<Connection> connection;
  std::vector<Handler> handlers;
  int m_nGameServerTime = 0;
  uint32_t tick0 = 0, m_nPreClientSendHearBeatTime = 0;
  float m_nClientSendHearBeatTimeCount = 0;
};
