#pragma once

#include <vector>

#include "engine/Shared.h"

namespace GameServerMessage {
struct FightHpInfo;
struct ItemInfo;
}  // namespace GameServerMessage

// Where the player stands on the map of a ruin.
struct TilePlayerPosInfo {
  int posx = 0, posy = 0;
  int YiJiMinMapId = 0;  // the floor that the server told last
  int enterYiJiID = 0;   // the ruin, 0 outside
  Shared<GameServerMessage::FightHpInfo> hpInfo;
  bool is_Reconnection = true;  // a visit goes on: floors and places come from the server
  bool is_OpenScene = true;     // the next map of a floor opens the scene first
  std::vector<GameServerMessage::ItemInfo> items;  // found in the ruin
};
