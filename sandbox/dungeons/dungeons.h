#pragma once

#include "protocol/dungeon.h"

struct FubenData;
struct Player;
class Visit;

// Returns whether the player has an attempt left for this dungeon. Without one he can still help
// other players there, but isn't rewarded.
bool HasAttempt(const Player& player, const FubenData& dungeon);
void UseAttempt(Visit& visit, const FubenData& dungeon);
// Uses one of the player's attempts for a dungeon that he has cleared with a team, and gives him
// its prize.
GameServerMessage::TocFightReward ClearForTeam(Visit& visit, const FubenData& dungeon);
