#pragma once

#include "protocol/castle.h"

class CsvManager;
struct CastleData;
struct Player;
class Visit;

// All that a player knows of a place of the world map.
GameServerMessage::CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player,
                                               int32_t castle);

// Refuses when that place isn't open yet, or doesn't suit his realm.
void CheckPlace(const Visit& visit, const CastleData& place);

// Whether the player is in the immortal realm.
bool IsAbove(const Player& player);

// Whether the player has asked for misfortune, which makes each blow as weak as it can be.
bool HasBadLuck(const Player& player);

// Whether the player's challenge to the boss of this map is counted: at a place of the world map he
// has only so many a day. Refuses when none is left, or while he hasn't explored the place.
bool CountsChallenges(const Visit& visit);
void SpendChallenge(Visit& visit);

// Counts fights that the party has won at its place while the player was away.
void Explore(Visit& visit, int32_t fights);
