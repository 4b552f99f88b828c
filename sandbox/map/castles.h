#pragma once

#include "protocol/castle.h"

class CsvManager;
struct CastleData;
struct Player;
class Visit;

// Returns the state of a place of the world map for this player: whether it is open to him, and
// what he has done there.
GameServerMessage::CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player,
                                               int32_t castle);

// Throws a Refusal when this place isn't open to the player yet, or doesn't suit his realm.
void CheckPlace(const Visit& visit, const CastleData& place);

// Returns whether the player is in the immortal realm now, above the mortal one.
bool IsAbove(const Player& player);

// Returns whether the player has asked for bad luck. Then each attack of his party does the least
// possible damage.
bool HasBadLuck(const Player& player);

// Returns whether the player's next fight against the boss of his map uses one of his daily
// attempts, as at all places of the world map. Throws a Refusal when no attempt is left, or while
// he hasn't explored the place enough.
bool CountsChallenges(const Visit& visit);
void SpendChallenge(Visit& visit);

// Call this when the player's party has won fights at a place while he was away. They count for the
// exploration of this place.
void Explore(Visit& visit, int32_t fights);
