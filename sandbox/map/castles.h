#pragma once

#include "protocol/castle.h"

class CsvManager;
struct CastleData;
struct Player;
class Visit;

// Returns whether the player can enter a place of the world map, and what he has done there.
GameServerMessage::CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player,
                                               int32_t castle);

// Refuses if the player can't enter this place. PayForEntry also takes the items that it costs.
void CheckPlace(const Visit& visit, const CastleData& place);
void PayForEntry(Visit& visit, const CastleData& place);

bool IsInImmortalWorld(const Player& player);
bool HasBadLuck(const Player& player);  // then his party's attacks cause the least possible damage

// Refuses if the player can't fight the map's boss now. Returns whether this uses up an attempt.
bool CheckChallenge(const Visit& visit);
void SpendChallenge(Visit& visit);

// Adds to the fights won at the player's present place. After enough, he can challenge its boss.
void Explore(Visit& visit, int32_t fights);
