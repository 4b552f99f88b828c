#pragma once

#include "protocol/friends.h"
#include "sandbox/Visit.h"

// Return whether the player has blocked somebody, or muted him as a censor.
bool IsBlocked(const Player& player, int32_t actorID);
bool IsMuted(const Player& player, int32_t actorID);

// Returns the player's friend with this id, or nullptr.
GameServerMessage::FriendInfo* FriendOf(const Player& player, int32_t actorID);
// Returns the player's closest friend of a different sex, or nullptr.
const GameServerMessage::FriendInfo* DearestOf(const Player& player);
void BringCloser(Visit& visit, GameServerMessage::FriendInfo& dear);
