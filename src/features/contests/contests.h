#pragma once

#include "battle/Fight.h"

namespace GameServerMessage {
struct TocFight;
}

// Contests between players: duels, the ladder, the contest of the week, the posts of the evening
// and the palaces of the immortals.
void RegisterContests();

// Called by RegisterContests.
void RegisterDuel();
void RegisterLadder();
void RegisterChallenges();
void RegisterFinals();
void RegisterEveningPosts();
void RegisterPalacePosts();

// Shows a fight of that manner that was asked for. Nothing happens if it comes late and the party
// has begun something else.
void WatchContest(CombatManner manner, const GameServerMessage::TocFight& fight);
