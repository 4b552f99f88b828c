#pragma once

#include "protocol/dungeon.h"

struct FubenData;
struct Player;
class Visit;

// Returns whether the player has an attempt left. Without one he can still help other players, but
// gets no reward.
bool HasAttempt(const Player& player, const FubenData& dungeon);
void UseAttempt(Visit& visit, const FubenData& dungeon);
// Rewards the player for clearing a dungeon with his team, and uses up one of his attempts. Call
// this only if he has one.
GameServerMessage::TocFightReward ClearForTeam(Visit& visit, const FubenData& dungeon);
