#pragma once

#include <string>

#include "config/worldmap.h"

struct CastleData;
struct CastleNpcData;

namespace GameServerMessage {
struct CastleInfo;
}

namespace ToolManager {

// Called when the player taps a place on the world map. What opens depends on the type of the
// place, such as a dungeon, a town or a ruin.
void OpenWordMapInfo(const GameServerMessage::CastleInfo& item);
// Returns whether the world map shows places of this type. TeamRelic and Entrance are always
// hidden.
bool BCaslteFuncOpen(WorldMapType type);

}  // namespace ToolManager

// Opens the world map and a conversation with this person. Returns false if the player can't go
// there yet.
bool GoToNpc(const CastleNpcData& npc);

// Returns a text that names the place which the player must clear first to unlock this one. The
// text is empty if this place is unlocked.
std::string WhyLocked(const GameServerMessage::CastleInfo& castle);

// Returns why the player can't go to the immortal worlds, or an empty text if he has survived the
// last tribulation.
std::string WhyNotAbove();

// Some caves on the map lead to a ruin that the player can explore, others to a tower. Returns true
// for a ruin.
bool LeadsToRuin(const CastleData& row);

// Texts about what a player needs to enter a place on the world map. The panels of places show
// them.
namespace PlaceConditions {

// Returns the items that it costs to enter the place. Items that the player lacks are red.
std::string Items(const CastleData& row);
// Returns the realm of cultivation that the player needs to enter the place. It is red if he hasn't
// reached it.
std::string Realm(const CastleData& row);
std::string Unlocking(const CastleData& row, bool isOpen);
bool HasItems(const CastleData& row);
std::string WhyNotEntered(const CastleData& row);

}  // namespace PlaceConditions
