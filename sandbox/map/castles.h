#pragma once

#include "protocol/castle.h"

class CsvManager;
struct CastleData;
struct Player;
class Visit;

// Returns all that a player knows of a place of the world map.
GameServerMessage::CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player,
                                               int32_t castle);

// Throws a Refusal when this place isn't open to the player yet, or doesn't suit his realm.
void CheckPlace(const Visit& visit, const CastleData& place);

// Returns whether the player is in the immortal realm.
bool IsAbove(const Player& player);

// Returns whether the player has asked for bad luck. Then each blow of his party is as weak as it
// can be.
bool HasBadLuck(const Player& player);

// Returns whether a fight against the boss of the player's map uses one of his daily attempts. This
// is so at the places of the world map. Throws a Refusal when no attempt is left, or while he
// hasn't explored the place enough.
bool CountsChallenges(const Visit& visit);
void SpendChallenge(Visit& visit);

// Adds to the exploration of the player's place the fights that his party has won there while he
// was away.
void Explore(Visit& visit, int32_t fights);
