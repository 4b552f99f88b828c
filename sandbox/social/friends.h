#pragma once

#include "protocol/friends.h"
#include "sandbox/Visit.h"

// Whether the player has blocked somebody, or silenced him as a censor.
bool IsBlocked(const Player& player, int32_t actorID);
bool IsMuted(const Player& player, int32_t actorID);

// What the player knows of a friend, or nullptr when this is none.
GameServerMessage::FriendInfo* FriendOf(const Player& player, int32_t actorID);
// The player's closest friend of another sex, or nullptr when he has none.
const GameServerMessage::FriendInfo* DearestOf(const Player& player);
void BringCloser(Visit& visit, GameServerMessage::FriendInfo& dear);
