#pragma once

#include "protocol/dungeon.h"

struct FubenData;
struct Player;
class Visit;

// Whether the dungeon still gives him something today. Helping others costs nothing.
bool HasAttempt(const Player& player, const FubenData& dungeon);
void UseAttempt(Visit& visit, const FubenData& dungeon);
// Takes one for a dungeon that he has cleared, and gives what it is known for.
GameServerMessage::TocFightReward ClearForTeam(Visit& visit, const FubenData& dungeon);
