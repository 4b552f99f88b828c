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

// Places that the player owns, visits or shares with others.
struct PlayerPlaces {
  // The player's own palace and the one that he visits. Neither is ever null.
  std::shared_ptr<PalaceInfo> palace, visitedPalace;
  std::vector<LocalSmallWorldInfo> LocalSmallWorldInfos;  // what the last patrol found

  // Players with offices at the heavenly court, by region and palace, then each region's guardians.
  Dictionary<int, Records<int, GameServerMessage::XianZhiInfo>> XianZhiInfos;
  Dictionary<int, std::vector<Shared<GameServerMessage::XianZhiInfo>>> xianzhiHufaInfos;
  // The plots of the blessed land that was viewed last, and the player's own plot.
  std::vector<Shared<GameServerMessage::FuDiInfo>> fudiInfos;
  Shared<GameServerMessage::FuDiInfo> MyFuDiInfo;
  // The wishing tree: the player's own page, and the list of all players' wishes.
  Shared<GameServerMessage::TocGetXuYuanShuMainInfo> XuYuanShuMainInfo;
  std::vector<Shared<GameServerMessage::XuYuanShuWishYuanWangInfo>> xuYuanShuWishYuanWangInfo;
  // The tiles of the ruin where the player is. tileinfoData isn't used yet.
  Records<int, GameServerMessage::TileInfo> dic_BackMapInfo;
  std::map<std::array<int, 3>, Shared<TileInfoData>> tileinfoData;
};
