#pragma once

#include "battle/Fight.h"

namespace GameServerMessage {
struct TocFight;
}

// Where players measure themselves with each other: duels, the ladder, the contest of the week, the
// posts of the evening and the palaces of the immortals.
void RegisterContests();

// Its pieces.
void RegisterDuel();
void RegisterLadder();
void RegisterChallenges();
void RegisterFinals();
void RegisterEveningPosts();
void RegisterPalacePosts();

// Shows a fight of that manner that was asked for. It may come late, when the party has begun
// something else; then nothing happens.
void WatchContest(CombatManner manner, const GameServerMessage::TocFight& fight);
