#pragma once

#include "battle/Fight.h"

namespace GameServerMessage {
struct TocFight;
}

// Registers the panels for contests between players, which can then be opened by name.
void RegisterContests();

// Called by RegisterContests.
void RegisterDuel();
void RegisterLadder();
void RegisterChallenges();
void RegisterFinals();
void RegisterEveningPosts();
void RegisterPalacePosts();

// Shows a fight, unless the party has begun something else since the request.
void WatchContest(CombatManner manner, const GameServerMessage::TocFight& fight);
