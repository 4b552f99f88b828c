#pragma once

#include <string>

#include "config/worldmap.h"

struct CastleData;
struct CastleNpcData;

namespace GameServerMessage {
struct CastleInfo;
}

// Functions for the places on the world map.
namespace ToolManager {

// Opens the panel of a place when the player has tapped it.
void OpenWordMapInfo(const GameServerMessage::CastleInfo& item);
// Returns whether places of this type are drawn on the map.
bool BCaslteFuncOpen(WorldMapType type);

}  // namespace ToolManager

// Opens the world map and a conversation with this person. Returns false if the player can't go
// there yet.
bool GoToNpc(const CastleNpcData& npc);

// Returns a text that names the place which unlocks this one, or an empty text if it is open.
std::string WhyLocked(const GameServerMessage::CastleInfo& castle);

// Returns why the player can't go to the immortal worlds, or an empty text if he has survived the
// last tribulation.
std::string WhyNotAbove();

// Returns whether a cave leads to a ruin that the player can explore. Most caves lead to towers.
bool LeadsToRuin(const CastleData& row);

// The conditions of a place, as texts for its panel.
namespace PlaceConditions {

// Returns the items that it costs to enter. Items that the player lacks are red.
std::string Items(const CastleData& row);
// Returns the realm that the player needs. It is red if he hasn't reached it.
std::string Realm(const CastleData& row);
std::string Unlocking(const CastleData& row, bool isOpen);
bool HasItems(const CastleData& row);
std::string WhyNotEntered(const CastleData& row);

}  // namespace PlaceConditions
