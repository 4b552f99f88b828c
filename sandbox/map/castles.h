#pragma once

#include "protocol/castle.h"

class CsvManager;
struct CastleData;
struct Player;
class Visit;

// Returns whether a place of the world map is open, and what the player did there.
GameServerMessage::CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player,
                                               int32_t castle);

// Refuses when the place isn't open, or the player's realm of cultivation doesn't fit.
void CheckPlace(const Visit& visit, const CastleData& place);

// Returns whether the player is in one of the immortal worlds now.
bool IsAbove(const Player& player);

// Returns whether bad luck reduces all attacks of the player's party to the least possible damage.
bool HasBadLuck(const Player& player);

// Returns whether a fight against the map's boss uses up an attempt. Refuses if none is left.
bool CheckChallenge(const Visit& visit);
void SpendChallenge(Visit& visit);

// Adds this many won fights to the exploration of the place where the party is.
void Explore(Visit& visit, int32_t fights);
