#pragma once

#include <vector>

#include "engine/Shared.h"

namespace GameServerMessage {
struct FightHpInfo;
struct ItemInfo;
}  // namespace GameServerMessage

// Where the player is in a ruin. Each floor of a ruin has its own map.
struct TilePlayerPosInfo {
  int posx = 0, posy = 0;
  int YiJiMinMapId = 0;  // the map of his floor, as the server sent it last
  int enterYiJiID = 0;   // the id of the ruin, 0 outside
  Shared<GameServerMessage::FightHpInfo> hpInfo;
  bool is_Reconnection = true;  // false: he has just come, and begins at the entrance
  bool is_OpenScene = true;     // not used yet
  std::vector<GameServerMessage::ItemInfo> items;  // found in the ruin
};
