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

// Whether he is in the immortal realm.
bool IsAbove(const Player& player);

// Whether he has asked for misfortune, which makes each blow as weak as it can be.
bool HasBadLuck(const Player& player);

// Whether his challenges to the lord of the place where he is are counted: so many are his each
// day, once he has explored it.
bool CountsChallenges(const Visit& visit);
void SpendChallenge(Visit& visit);

// Fights that he won at a place while he was away.
void Explore(Visit& visit, int32_t fights);
