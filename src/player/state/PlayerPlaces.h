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

// What the server has sent about places that the player owns, visits or shares with others.
struct PlayerPlaces {
  // The player's own palace and the one that he visits. Neither is ever null.
  std::shared_ptr<PalaceInfo> palace, visitedPalace;
  std::vector<LocalSmallWorldInfo> LocalSmallWorldInfos;  // what the last patrol found

  // The players who hold offices at the heavenly court, by region and palace. xianzhiHufaInfos has
  // the two guardians of each region.
  Dictionary<int, Records<int, GameServerMessage::XianZhiInfo>> XianZhiInfos;
  Dictionary<int, std::vector<Shared<GameServerMessage::XianZhiInfo>>> xianzhiHufaInfos;
  // A blessed land has plots that players can hold. fudiInfos has the plots of the land that the
  // player has looked at last, and MyFuDiInfo his own plot.
  std::vector<Shared<GameServerMessage::FuDiInfo>> fudiInfos;
  Shared<GameServerMessage::FuDiInfo> MyFuDiInfo;
  // The wishing tree: the player's own page, and the list of all players' wishes.
  Shared<GameServerMessage::TocGetXuYuanShuMainInfo> XuYuanShuMainInfo;
  std::vector<Shared<GameServerMessage::XuYuanShuWishYuanWangInfo>> xuYuanShuWishYuanWangInfo;
  // The state of each tile in the ruin where the player is, as the server has sent it. tileinfoData
  // isn't used yet.
  Records<int, GameServerMessage::TileInfo> dic_BackMapInfo;
  std::map<std::array<int, 3>, Shared<TileInfoData>> tileinfoData;
};
