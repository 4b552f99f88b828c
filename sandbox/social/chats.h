#pragma once

#include "protocol/lines.h"
#include "sandbox/Visit.h"

// Tells it to everybody.
void Proclaim(GameServer& server, Announcement what, std::vector<std::string> names,
              std::vector<GameServerMessage::ItemInfo> items = {});

// The same for a lot that was drawn. Whoever comes later hears of the last ones.
void TellOfLot(GameServer& server, const GameServerMessage::TocTextInfos& line);

// What the others do a moment after somebody has written that word to one of them:
//
//   WhenTold("收徒", [](Visit& visit, const Player& other) { … });
void WhenTold(const char* word, std::function<void(Visit& visit, const Player& other)> work);

// What the others do a while after somebody has called the world to a boss of his own.
void WhenCalled(std::function<void(Visit& visit, int32_t boss)> work);
