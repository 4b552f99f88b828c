#pragma once

#include "protocol/friends.h"
#include "sandbox/Visit.h"

// A friend of each new player, who has left the game. Nobody can be found under this id.
constexpr int32_t friendWhoLeft = 9000900;

bool IsBlocked(const Player& player, int32_t actorID);
bool IsMuted(const Player& player, int32_t actorID);

GameServerMessage::FriendInfo* FriendOf(const Player& player, int32_t actorID);
// Returns the player's closest friend of a different sex, or nullptr.
const GameServerMessage::FriendInfo* DearestOf(const Player& player);
void BringCloser(Visit& visit, GameServerMessage::FriendInfo& dear);
