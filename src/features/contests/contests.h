#pragma once

#include "battle/Fight.h"

namespace GameServerMessage {
struct TocFight;
}

void RegisterContests();

// Called by RegisterContests.
void RegisterDuel();
void RegisterLadder();
void RegisterChallenges();
void RegisterFinals();
void RegisterEveningPosts();
void RegisterPalacePosts();

// Shows a fight that the player has requested. Does nothing if his party has begun or prepared
// another fight by now.
void WatchContest(CombatManner manner, const GameServerMessage::TocFight& fight);
