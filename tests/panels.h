#pragma once

#include <set>
#include <string>
#include <vector>

#include "ui/MyLauncher.h"

inline std::vector<std::string> PanelsOfTheGame() {
  std::vector<std::string> names = MyLauncher::Names();
  // These panels lead into the game, one to the next, and close by themselves.
  static const std::set<std::string> ofTheStart{
      "QidongPanel", "LoadingResPanel",      "LoginGongGaoPanel", "GengXinPanel",
      "LoginPanel",  "CreateCharacterPanel", "DramaStartGame"};
  std::erase_if(names, [](const std::string& name) { return ofTheStart.contains(name); });
  return names;
}
