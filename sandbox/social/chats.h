#pragma once

#include "protocol/lines.h"
#include "sandbox/Visit.h"

// Shows all players an announcement. `names` and `items` fill the gaps in its text.
void Proclaim(GameServer& server, Announcement what, std::vector<std::string> names,
              std::vector<GameServerMessage::ItemInfo> items = {});

// Shows all players what somebody's lot (a paid draw) has brought. Players who log in later get the
// latest of these lines.
void TellOfLot(GameServer& server, const GameServerMessage::TocTextInfos& line);

// Sets what a simulated player does when the player has sent him a private message with this word:
//
//   WhenTold("收徒", [](Visit& visit, const Player& other) { … });
void WhenTold(const char* word, std::function<void(Visit& visit, const Player& other)> work);

// Sets how simulated players help when the player has called for help in the world chat against one
// of his own bosses.
void WhenCalled(std::function<void(Visit& visit, int32_t boss)> work);
