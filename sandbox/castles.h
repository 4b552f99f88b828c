#pragma once

#include "protocol/castle.h"

class CsvManager;
struct Player;

// All that a player knows of a place of the world map.
GameServerMessage::CastleDetailsInfo DetailsOf(const CsvManager& tables, const Player& player,
                                               int32_t castle);
