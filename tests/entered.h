#pragma once

#include <set>

#include "core/Main.h"
#include "core/TimeManager.h"
#include "engine/Stage.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/loginservice.h"
#include "sandbox/GameServer.h"
#include "ui/MyLauncher.h"

inline std::vector<std::string> PanelsOfTheGame() {
  std::vector<std::string> names = MyLauncher::Names();
  // These lead into the game, one to the next, and end themselves.
  static const std::set<std::string> ofTheStart{
      "QidongPanel", "LoadingResPanel",      "LoginGongGaoPanel", "GengXinPanel",
      "LoginPanel",  "CreateCharacterPanel", "DramaStartGame"};
  std::erase_if(names, [](const std::string& name) { return ofTheStart.contains(name); });
  return names;
}

// Brings a player into the game who has come far. A stage with Main and its model is there.
inline bool EnterAsVeteran(GameServer& server) {
  Stage& stage = Stage::Get();
  Main& main = *Main::_instance;
  LogicModel& model = *LogicModel::Instance;
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  const auto until = [&](auto reached) {
    for (int frame = 0; frame < 30000 && !reached(); ++frame) {
      server.Step(1);
      stage.Frame(0.005f);
    }
    return reached();
  };
  server.progressOf = [](int) { return Progress::End; };
  Varne::GlobleIPConfig::s_GameServerPort = server.Port();
  Main::m_bMainUpdateFlag = true;
  player.userID = 7;
  main.Object().KeepAcrossScenes();
  main.Object().Add<TimeManager>();
  model.bDaunWangChongLian = true;
  main.OnConnectedToServer();
  if (!until([&] { return stage.Find("CreateCharacterPanel"); })) return false;
  stage.Find("CreateCharacterPanel")->SetActive(false);
  model.CTosSet(player.userID, 1, "云舟", 1, 1);
  if (!until([&] { return !model.Awaits<GameServerMessage::TosSetChar>(); })) return false;
  Main::m_bSendEnterGame = true;
  return until([&] { return stage.scenes.Active() == "003"; });
}
