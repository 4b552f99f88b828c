#pragma once

#include "protocol/dungeon.h"

struct FubenData;
struct Player;
class Visit;

// Whether the dungeon still rewards the player today. Helping others takes no attempt.
bool HasAttempt(const Player& player, const FubenData& dungeon);
void UseAttempt(Visit& visit, const FubenData& dungeon);
// Takes an attempt for a dungeon that the player has cleared with a team, and gives him its prize.
GameServerMessage::TocFightReward ClearForTeam(Visit& visit, const FubenData& dungeon);
