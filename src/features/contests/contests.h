#pragma once

#include "battle/Fight.h"

namespace GameServerMessage {
struct TocFight;
}

// Registers the panels for contests between players: duels, the ladder (a ranking in which they
// fight for higher places), the weekly contest, and the fights for offices that give a player
// certain powers.
void RegisterContests();

// Called by RegisterContests.
void RegisterDuel();
void RegisterLadder();
void RegisterChallenges();
void RegisterFinals();
void RegisterEveningPosts();
void RegisterPalacePosts();

// Shows a fight that the player has requested. If it comes too late, because the party has begun
// something else, nothing happens.
void WatchContest(CombatManner manner, const GameServerMessage::TocFight& fight);
