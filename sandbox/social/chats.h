#pragma once

#include "sandbox/Visit.h"

// What the bar below everybody's status bar tells, by the templates of paoMaDengData.
enum class News : int32_t {
  DemonCame = 102,
  RareFind = 103,
  FieldBossCame = 104,
  Breakthrough = 106,
  Tribulation = 108,
  Wedding = 113,
  NewPupil = 114,
};
void Proclaim(GameServer& server, News what, std::vector<std::string> names,
              std::vector<GameServerMessage::ItemInfo> items = {});

// What the others do a moment after somebody has written that word to one of them:
//
//   WhenTold("收徒", [](Visit& visit, const Player& other) { … });
void WhenTold(const char* word, std::function<void(Visit& visit, const Player& other)> work);

// What the others do a while after somebody has called the world to a boss of his own.
void WhenCalled(std::function<void(Visit& visit, int32_t boss)> work);
