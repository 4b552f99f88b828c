#pragma once

#include "protocol/lines.h"
#include "sandbox/Visit.h"

// Shows all players an announcement. `names` and `items` fill the gaps in its text.
void Proclaim(GameServer& server, Announcement what, std::vector<std::string> names,
              std::vector<GameServerMessage::ItemInfo> items = {});

// Tells all players, some at their next login, what somebody has won with a lot (a paid draw).
void TellOfLot(GameServer& server, const GameServerMessage::TocTextInfos& line);

// Calls `work` when the player writes `word` in a private message to a computer-controlled one:
//
//   WhenTold("收徒", [](Visit& visit, const Player& other) { … });
void WhenTold(const char* word, std::function<void(Visit& visit, const Player& other)> work);

// Sets how computer-controlled players react when the player calls for help against a boss.
void WhenHelpIsCalled(std::function<void(Visit& visit, int32_t boss)> work);
