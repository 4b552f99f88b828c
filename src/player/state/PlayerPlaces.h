#pragma once

#include <array>
#include <map>
#include <memory>
#include <vector>

#include "engine/Shared.h"
#include "player/state/Dictionary.h"

struct LocalSmallWorldInfo;
struct PalaceInfo;
struct TileInfoData;

namespace GameServerMessage {
struct FuDiInfo;
struct TileInfo;
struct TocGetXuYuanShuMainInfo;
struct XianZhiInfo;
struct XuYuanShuWishYuanWangInfo;
}  // namespace GameServerMessage

// Places that the player owns or visits.
struct PlayerPlaces {
  // The player's own palace and the one that he visits. Neither is ever null.
  std::shared_ptr<PalaceInfo> palace, visitedPalace;
  std::vector<LocalSmallWorldInfo> LocalSmallWorldInfos;  // what the last patrol found

  // The holders of offices in the immortal world, by region and palace, and the palaces' guardians
  Dictionary<int, Records<int, GameServerMessage::XianZhiInfo>> XianZhiInfos;
  Dictionary<int, std::vector<Shared<GameServerMessage::XianZhiInfo>>> xianzhiHufaInfos;
  // Who occupies the spirit eyes of the blessed land viewed last. MyFuDiInfo isn't used.
  std::vector<Shared<GameServerMessage::FuDiInfo>> fudiInfos;
  Shared<GameServerMessage::FuDiInfo> MyFuDiInfo;
  // The wishing tree: what the player's own page shows, and the wishes of all players.
  Shared<GameServerMessage::TocGetXuYuanShuMainInfo> XuYuanShuMainInfo;
  std::vector<Shared<GameServerMessage::XuYuanShuWishYuanWangInfo>> xuYuanShuWishYuanWangInfo;
  // dic_BackMapInfo contains the tiles of the ruin where the player is. tileinfoData isn't used.
  Records<int, GameServerMessage::TileInfo> dic_BackMapInfo;
  std::map<std::array<int, 3>, Shared<TileInfoData>> tileinfoData;
};
