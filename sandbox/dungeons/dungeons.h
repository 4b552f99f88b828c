#pragma once

#include "protocol/dungeon.h"

struct FubenData;
struct Player;
class Visit;

// Returns whether the player has an attempt left. Without one, helping others brings no reward.
bool HasAttempt(const Player& player, const FubenData& dungeon);
void UseAttempt(Visit& visit, const FubenData& dungeon);
// Rewards the player for clearing a dungeon with his team. Uses up an attempt, so he must have one.
GameServerMessage::TocFightReward ClearForTeam(Visit& visit, const FubenData& dungeon);
