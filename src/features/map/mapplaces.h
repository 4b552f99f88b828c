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

// What a tap on a place opens.
void OpenWordMapInfo(const GameServerMessage::CastleInfo& item);
// Whether places of that kind stand on the map.
bool BCaslteFuncOpen(WorldMapType type);

}  // namespace ToolManager

// Shows the map, and on it somebody who wants to be talked to. False when the way there isn't open.
bool GoToNpc(const CastleNpcData& npc);

// Which place comes before that one: empty once it is open.
std::string WhyLocked(const GameServerMessage::CastleInfo& castle);

// Why the player can't go up to the immortals: empty once the last tribulation lies behind him.
std::string WhyNotAbove();

// A cave with a map of its own; most lead to towers.
bool LeadsToRuin(const CastleData& row);

// What a place asks of those who go there.
namespace PlaceConditions {

std::string Items(const CastleData& row);  // what it costs; what the player lacks is red
std::string Realm(const CastleData& row);  // from which one on; red for those below it
std::string Unlocking(const CastleData& row, bool isOpen);
bool HasItems(const CastleData& row);
std::string WhyNotEntered(const CastleData& row);

}  // namespace PlaceConditions
