#pragma once

#include <cstdint>
#include <string>

namespace GameServerMessage {
struct RankData;
struct RankViewInfo;
struct WorldBossPaiHangBangInfo;
}  // namespace GameServerMessage

// A player in a ranking.
struct PaihangItem {
  int pos = 0;  // from 1
  int uid = 0;  // the player's id
  std::string name;
  int vipLv = 0, lv = 0;
  int64_t power = 0;
  int headIcon = 0;
  std::string key;  // identifies the player on all servers; only set in damage rankings
  int serverID = 0;
  int64_t data = 0;  // the value that decides the place

  void SetPaihangItem(const GameServerMessage::RankData& place,
                      const GameServerMessage::RankViewInfo& player);
  void SetPaihangItem(const GameServerMessage::WorldBossPaiHangBangInfo& info);
};

constexpr int notRanked = 101;  // the place of players below the first hundred
