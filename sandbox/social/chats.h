#pragma once

#include "protocol/lines.h"
#include "sandbox/Visit.h"

// Announces something to everybody.
void Proclaim(GameServer& server, Announcement what, std::vector<std::string> names,
              std::vector<GameServerMessage::ItemInfo> items = {});

// The same for a lot that was drawn. Players who come later are told of the last ones.
void TellOfLot(GameServer& server, const GameServerMessage::TocTextInfos& line);

// Sets what a made-up player does a moment after the player has written that word to him:
//
//   WhenTold("收徒", [](Visit& visit, const Player& other) { … });
void WhenTold(const char* word, std::function<void(Visit& visit, const Player& other)> work);

// Sets what made-up players do a while after the player has called the world to a boss of his own.
void WhenCalled(std::function<void(Visit& visit, int32_t boss)> work);
