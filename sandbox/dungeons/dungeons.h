#pragma once

#include "protocol/dungeon.h"

struct FubenData;
struct Player;
class Visit;

// Returns whether the player has an attempt left. Without one he can help others, but gets no
// reward.
bool HasAttempt(const Player& player, const FubenData& dungeon);
void UseAttempt(Visit& visit, const FubenData& dungeon);
// Uses up an attempt for a dungeon cleared with a team, and gives the prize.
GameServerMessage::TocFightReward ClearForTeam(Visit& visit, const FubenData& dungeon);
