#pragma once

#include "protocol/lines.h"
#include "sandbox/Visit.h"

// Shows all players an announcement. `names` and `items` fill the gaps in its text.
void Proclaim(GameServer& server, Announcement what, std::vector<std::string> names,
              std::vector<GameServerMessage::ItemInfo> items = {});

// Shows all players, now or at login, what a lot (a paid draw) has brought.
void TellOfLot(GameServer& server, const GameServerMessage::TocTextInfos& line);

// Sets what a simulated player does after a private message with this word:
//
//   WhenTold("收徒", [](Visit& visit, const Player& other) { … });
void WhenTold(const char* word, std::function<void(Visit& visit, const Player& other)> work);

// Sets how simulated players react when the player calls for help against a boss.
void WhenCalled(std::function<void(Visit& visit, int32_t boss)> work);
