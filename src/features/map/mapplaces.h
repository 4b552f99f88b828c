#pragma once

#include <string>

#include "config/worldmap.h"

struct CastleData;
struct CastleNpcData;

namespace GameServerMessage {
struct CastleInfo;
}

// The places of the world map.
namespace ToolManager {

// Opens the panel of a place that was tapped.
void OpenWordMapInfo(const GameServerMessage::CastleInfo& item);
// Whether places of this kind are drawn on the map.
bool BCaslteFuncOpen(WorldMapType type);

}  // namespace ToolManager

// Opens the map and begins a talk with that person. Returns false when the way there isn't open.
bool GoToNpc(const CastleNpcData& npc);

// Names the place that must be passed before this one. Empty once it is open.
std::string WhyLocked(const GameServerMessage::CastleInfo& castle);

// Why the player can't go up to the immortal worlds. Empty once he has passed the last tribulation.
std::string WhyNotAbove();

// Whether the place is a cave with a map of its own. Most caves lead to towers.
bool LeadsToRuin(const CastleData& row);

// The conditions of a place, as texts for its panel.
namespace PlaceConditions {

// What entering costs. Items that the player lacks are red.
std::string Items(const CastleData& row);
// The realm that the place asks for. It is red while the player is below it.
std::string Realm(const CastleData& row);
std::string Unlocking(const CastleData& row, bool isOpen);
bool HasItems(const CastleData& row);
std::string WhyNotEntered(const CastleData& row);

}  // namespace PlaceConditions
