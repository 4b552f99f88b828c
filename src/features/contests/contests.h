/*
 * Declares how contests register their panels and show requested fights.
 */
#pragma once

#include "battle/Fight.h"

namespace GameServerMessage {
struct TocFight;
}

void RegisterContests();  // calls the other Register functions
void RegisterDuel();
void RegisterLadder();
void RegisterChallenges();
void RegisterFinals();
void RegisterEveningPosts();
void RegisterPalacePosts();

// Drops `fight` if no Adventure exists or the party's current fight can't be interrupted.
void WatchContest(CombatManner manner, const GameServerMessage::TocFight& fight);
