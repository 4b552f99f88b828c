#pragma once

#include "protocol/castle.h"

class CsvManager;
struct CastleData;
struct Player;
class Visit;

// Returns whether the player can enter a place of the world map, and what he has done there.
GameServerMessage::CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player,
                                               int32_t castle);

// Refuses if the player can't enter this place yet, or if it isn't for his realm of cultivation.
// PayForEntry also takes the items that it costs.
void CheckPlace(const Visit& visit, const CastleData& place);
void PayForEntry(Visit& visit, const CastleData& place);

// Returns whether the player is in one of the immortal worlds now.
bool IsInImmortalWorld(const Player& player);

// Returns whether the player has bad luck. Then all attacks of his party cause only the least
// possible damage.
bool HasBadLuck(const Player& player);

// Returns whether a fight against the map's boss uses up one of the player's attempts. Throws a
// Refusal if he can't fight the boss now, for example because he has no attempts left.
bool CheckChallenge(const Visit& visit);
void SpendChallenge(Visit& visit);

// The player must win a certain number of fights at a place before he can challenge its boss. Adds
// `fights` to the number that he has won at his present place.
void Explore(Visit& visit, int32_t fights);
