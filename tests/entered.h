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

// `server` is a GameServer, or stands for one in another process.
inline void RunFrame(auto& server, float seconds) {
  server.Step(1);
  Stage::Get().Frame(seconds);
}

// Runs frames of the client and the server side by side until the condition holds. Returns false if
// that takes too long.
bool Until(auto& server, auto isSo, float secondsPerFrame = 0.005f) {
  constexpr int mostFrames = 30'000;
  for (int frame = 0; frame < mostFrames && !isSo(); ++frame) RunFrame(server, secondsPerFrame);
  return isSo();
}

// Waits until the server has answered all requests, and then for the given number of frames. A
// silent server answers nothing, so then only the frames count.
inline void Wait(GameServer& server, int frames, float secondsPerFrame) {
  if (!server.isSilent) {
    LogicModel& model = *LogicModel::Instance;
    model.CTosHeartBeat();  // its answer comes after all others
    const auto isAnswered = [&] { return !model.Awaits<GameServerMessage::TosHeartBeat>(); };
    Until(server, isAnswered, secondsPerFrame);
  }
  for (int frame = 1; frame < frames; ++frame) RunFrame(server, secondsPerFrame);
}

// Makes the client believe that the server still answers. Otherwise a test that runs frames without
// the server would look like a lost connection.
class ServerIsThere final : public Component {
  void OnFrame(float) override {
    Main& main = *Main::_instance;
    main.SetGameServerTime(main.GetCurrentTime());
  }
};

// Connects the client to this server, whichever one an earlier test has chosen.
inline void ConnectTo(const auto& server) {
  ServerConfigData chosen = Varne::GlobleIPConfig::currentServerData;
  chosen.ip = "127.0.0.1";
  chosen.port = server.Port();
  Varne::GlobleIPConfig::SelectServer(chosen);
  Main& main = *Main::_instance;
  Main::m_bMainUpdateFlag = true;
  main.Object().KeepAcrossScenes();
  if (!main.Object().Get<TimeManager>()) main.Object().Add<TimeManager>();
  if (!main.Object().Get<ServerIsThere>()) main.Object().Add<ServerIsThere>();
  // The client may not have noticed yet that the earlier server is gone.
  Varne::NetRunTime::Inst->StopServerConnect();
  main.OnConnectedToServer();
}

// Gives a new player his character, in place of the panel where he would choose its name.
inline bool CreateCharacter(auto& server) {
  LogicModel& model = *LogicModel::Instance;
  const int userID = PlayerInfoForSocket::_instance->userID;
  Stage::Get().Find("CreateCharacterPanel")->SetActive(false);
  model.CTosSet(userID, 1, fmt::format("云舟{}", userID), 1, 1);
  if (!Until(server, [&] { return !model.Awaits<GameServerMessage::TosSetChar>(); })) return false;
  Main::m_bSendEnterGame = true;
  return true;
}

// Logs the player in without the login screens. Call it on a stage that has Main and LogicModel. A
// new player first gets a character with the progress that server.progressOf returns.
inline bool EnterGame(auto& server) {
  LogicModel& model = *LogicModel::Instance;
  int& userID = PlayerInfoForSocket::_instance->userID;
  if (!userID) userID = 7;
  model.bDaunWangChongLian = true;  // until the server has sent the player's whole state
  const auto isIn = [&] { return !model.bDaunWangChongLian; };
  const Stage& stage = Stage::Get();
  ConnectTo(server);
  if (!Until(server, [&] { return isIn() || stage.Find("CreateCharacterPanel"); })) return false;
  if (!isIn() && !CreateCharacter(server)) return false;
  return Until(server, [&] {
    const std::string scene = stage.scenes.Active();
    return isIn() && !model.Awaits<GameServerMessage::TosHeartBeat>() &&
           (scene == "003" || scene == "tilemap");
  });
}

// Cuts the connection during the next answer, so that the server has carried out the request but
// the client doesn't know it, and logs in again. The adventure must not send a request meanwhile.
inline bool LoseAnswer(GameServer& server) {
  server.cutAfter = 1;  // after the first byte of the answer
  return Until(server, [&] { return server.cutAfter < 0; }) && EnterGame(server);
}
