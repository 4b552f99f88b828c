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

// Runs frames of the client and the server side by side until something is so. Returns false when
// it never is.
template <class Test>
bool Until(GameServer& server, Test isSo, float secondsPerFrame = 0.005f) {
  for (int frame = 0; frame < 30000 && !isSo(); ++frame) {
    server.Step(1);
    Stage::Get().Frame(secondsPerFrame);
  }
  return isSo();
}

// Waits until all requests are answered, which takes longer on a busy machine, and then for so many
// frames. A silent server answers nothing.
inline void Wait(GameServer& server, int frames, float secondsPerFrame) {
  LogicModel& model = *LogicModel::Instance;
  if (!server.isSilent) model.CTosHeartBeat();  // its answer comes after all others
  Until(
      server, [&] { return !model.Awaits<GameServerMessage::TosHeartBeat>() || server.isSilent; },
      secondsPerFrame);
  Until(
      server, [&] { return --frames <= 0; }, secondsPerFrame);
}

// Makes the client believe that the server is there. A test may let frames pass without it, for
// longer than the client waits for a silent one.
class ServerIsThere final : public Component {
  void OnFrame(float) override {
    Main& main = *Main::_instance;
    main.SetGameServerTime(main.GetCurrentTime());
  }
};

// Brings the player into the game, without the screens of the login. It needs a stage with Main and
// its model. A new player gets a character first, who has come as far as server.progressOf says.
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
  // The end of an earlier server may not have been heard yet.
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

// Lets the server carry out the last request, whose answer is lost with the connection, and brings
// the player back. The adventure must ask for nothing meanwhile.
inline bool LoseAnswer(GameServer& server) {
  server.cutAfter = 1;  // with the first byte of it
  return Until(server, [&] { return server.cutAfter < 0; }) && EnterGame(server);
}
