#pragma once

#include "protocol/friends.h"
#include "sandbox/Visit.h"

// Whether the player wants to hear nothing of him, or as a censor has silenced him.
bool IsBlocked(const Player& player, int32_t actorID);
bool IsMuted(const Player& player, int32_t actorID);

// What he knows of that friend; none when he is no friend of his.
GameServerMessage::FriendInfo* FriendOf(const Player& player, int32_t actorID);
// The friend of another sex whom he has been close to from the start.
const GameServerMessage::FriendInfo* DearestOf(const Player& player);
void BringCloser(Visit& visit, GameServerMessage::FriendInfo& dear);
