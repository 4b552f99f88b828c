#pragma once

#include "core/Main.h"
#include "core/TimeManager.h"
#include "engine/Stage.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/loginservice.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"

// Runs frames of the client and the server side by side until the condition holds. Returns false if
// that takes too long.
template <class Test>
bool Until(GameServer& server, Test isSo, float secondsPerFrame = 0.005f) {
  for (int frame = 0; frame < 30000 && !isSo(); ++frame) {
    server.Step(1);
    Stage::Get().Frame(secondsPerFrame);
  }
  return isSo();
}

// Waits until the server has answered all requests, and then for the given number of frames. A
// silent server answers nothing, so then only the frames count.
inline void Wait(GameServer& server, int frames, float secondsPerFrame) {
  LogicModel& model = *LogicModel::Instance;
  if (!server.isSilent) model.CTosHeartBeat();  // its answer comes after all others
  Until(
      server, [&] { return !model.Awaits<GameServerMessage::TosHeartBeat>() || server.isSilent; },
      secondsPerFrame);
  Until(
      server, [&] { return --frames <= 0; }, secondsPerFrame);
}

// Makes the client believe that the server still answers. Otherwise a test that runs frames without
// the server would look like a lost connection.
class ServerIsThere final : public Component {
  void OnFrame(float) override {
    Main& main = *Main::_instance;
    main.SetGameServerTime(main.GetCurrentTime());
  }
};

// Logs the player in without the login screens. Call it on a stage that has Main and LogicModel. A
// new player first gets a character with the progress that server.progressOf returns.
inline bool EnterGame(GameServer& server) {
  Stage& stage = Stage::Get();
  Main& main = *Main::_instance;
  LogicModel& model = *LogicModel::Instance;
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  const auto isIn = [&] { return !model.bDaunWangChongLian; };
  // Another test may have chosen a server that isn't there.
  ServerConfigData chosen = Varne::GlobleIPConfig::currentServerData;
  chosen.ip = "127.0.0.1";
  chosen.port = server.Port();
  Varne::GlobleIPConfig::SelectServer(chosen);
  Main::m_bMainUpdateFlag = true;
  if (!player.userID) player.userID = 7;
  main.Object().KeepAcrossScenes();
  if (!main.Object().Get<TimeManager>()) main.Object().Add<TimeManager>();
  if (!main.Object().Get<ServerIsThere>()) main.Object().Add<ServerIsThere>();
  model.bDaunWangChongLian = true;
  // The client may not have noticed yet that an earlier server is gone.
  Varne::NetRunTime::Inst->StopServerConnect();
  main.OnConnectedToServer();
  if (!Until(server, [&] { return isIn() || stage.Find("CreateCharacterPanel"); })) return false;
  if (!isIn()) {
    stage.Find("CreateCharacterPanel")->SetActive(false);
    model.CTosSet(player.userID, 1, fmt::format("云舟{}", player.userID), 1, 1);
    if (!Until(server, [&] { return !model.Awaits<GameServerMessage::TosSetChar>(); }))
      return false;
    Main::m_bSendEnterGame = true;
  }
  return Until(server, [&] {
    return isIn() && !model.Awaits<GameServerMessage::TosHeartBeat>() &&
           (stage.scenes.Active() == "003" || stage.scenes.Active() == "tilemap");
  });
}

// Cuts the connection during the next answer, so that the server has carried out the request but
// the client doesn't know it, and logs in again. The adventure must not send a request meanwhile.
inline bool LoseAnswer(GameServer& server) {
  server.cutAfter = 1;  // after the first byte of the answer
  return Until(server, [&] { return server.cutAfter < 0; }) && EnterGame(server);
}
