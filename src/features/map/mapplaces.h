#pragma once

#include <string>

#include "config/worldmap.h"

namespace GameServerMessage {
struct CastleInfo;
}

namespace ToolManager {

void OpenWordMapInfo(const GameServerMessage::CastleInfo& item);
// Returns whether the world map shows places of this type.
bool BCaslteFuncOpen(WorldMapType type);

}  // namespace ToolManager

bool GoToNpc(const CastleNpcData& npc);

// Returns which place the player must clear to unlock this one, or an empty text.
std::string WhyLocked(const GameServerMessage::CastleInfo& castle);

// Returns why the player can't enter the immortal worlds, or an empty text if he can.
std::string WhyNotAbove();

bool LeadsToRuin(const CastleData& row);

// Texts that say what the player needs to enter a place on the world map.
namespace PlaceConditions {

std::string Items(const CastleData& row);
// Returns the required realm of cultivation, in red if the player hasn't reached it.
std::string Realm(const CastleData& row);
std::string Unlocking(const CastleData& row, const GameServerMessage::CastleInfo& castle);
bool HasItems(const CastleData& row);
std::string WhyNotEntered(const CastleData& row);

}  // namespace PlaceConditions
