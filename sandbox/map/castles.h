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

// Throws a Refusal when this place isn't open to the player yet, or when his realm of cultivation
// is too low or too high for it.
void CheckPlace(const Visit& visit, const CastleData& place);

// Returns whether the player is in one of the immortal worlds now, not in a mortal one.
bool IsAbove(const Player& player);

// A player can ask somebody on the map to bring him bad luck. Returns whether he has done so. Then
// each attack of his party does the least possible damage.
bool HasBadLuck(const Player& player);

// Returns whether the player's next fight against the boss of his map uses one of his daily
// attempts. This is so on all maps that belong to a place of the world map. Throws a Refusal when
// no attempt is left, or while he hasn't explored the place enough.
bool CountsChallenges(const Visit& visit);
void SpendChallenge(Visit& visit);

// Call this when the player's party has won fights at a place while he was away. They count for the
// exploration of this place.
void Explore(Visit& visit, int32_t fights);
