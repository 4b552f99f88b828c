#pragma once

#include "protocol/castle.h"

class CsvManager;
struct Player;
class Visit;

// All that a player knows of a place of the world map.
GameServerMessage::CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player,
                                               int32_t castle);

// Whether he is in the immortal realm.
bool IsAbove(const Player& player);

// Whether he has asked for misfortune, which makes each blow as weak as it can be.
bool HasBadLuck(const Player& player);

// Whether his challenges to the lord of the place where he is are counted: so many are his each
// day.
bool CountsChallenges(const Visit& visit);
void SpendChallenge(Visit& visit);

// Fights that he won at a place while he was away.
void Explore(Visit& visit, int32_t fights);
