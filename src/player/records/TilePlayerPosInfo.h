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
  int YiJiMinMapId = 0;  // the player's floor, as the server told it last
  int enterYiJiID = 0;   // the ruin, 0 outside
  Shared<GameServerMessage::FightHpInfo> hpInfo;
  bool is_Reconnection = true;  // the server knows the floor and the place already
  bool is_OpenScene = true;     // nobody reads it yet
  std::vector<GameServerMessage::ItemInfo> items;  // found in the ruin
};
