#pragma once

#include <tsl/ordered_map.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/Callback.h"
#include "engine/Shared.h"

struct JIanZaoData;
struct LingShouData;
struct SmallWorldData;

namespace GameServerMessage {
struct PackageItemInfo;
}

// --- The state of a palace, as the server sends it ---

// A building of a palace. Each of its levels has its own table row.
struct JianZaoInfo {
  int32_t id{};     // the table row of its first level
  int32_t addLv{};  // levels above the first one
  bool activate{};
  const JIanZaoData* data{};
  struct Cell {
    int32_t x{}, y{};
    bool operator==(const Cell&) const = default;
  } cell;  // its position on the map

  int32_t GetNewID() const { return id + addLv; }
  const JIanZaoData& GetNewData() const;
  const JIanZaoData* GetNextData() const;  // nullptr at the highest level
  std::string WhyNotRaised() const;        // why it can't be upgraded, or ""
  void UpVerify() const;                   // checks the cost, then sends the request to upgrade it
  void DeleInfo(Callback<> action) const;  // asks the player, then sends the request to demolish it
};

// A spirit beast.
struct LocalLingShouInfo {
  int64_t index{};
  int32_t cfgID{}, bornTime{}, JinJieValue{}, JinJieLv{}, fanYuValue{}, sex{}, canFanYuFlag{},
      lastFanYuTime{}, shouMing{};
  const LingShouData* data{};

  int32_t Index() const { return int32_t(index); }  // as requests carry it
};

// The garden of a palace where the player breeds spirit beasts (lingshou).
struct LocalLingShouYuanInfo {
  tsl::ordered_map<int64_t, std::shared_ptr<GameServerMessage::PackageItemInfo>> items;  // nests
  tsl::ordered_map<int64_t, std::shared_ptr<LocalLingShouInfo>> LingShouInfo;
};

// A small world that the player has found. If `flag` is 1, somebody occupies it and gets items from
// it. `value` is the number of seconds for which he has already received them.
struct LocalSmallWorldInfo {
  int32_t dbID{}, cfgID{}, createTime{}, rate{}, value{}, flag{};
  const SmallWorldData& GetData() const;
};

struct LocalXunTianJingInfo {
  int32_t times{};
  std::vector<LocalSmallWorldInfo> infos;
};

// Ruined mansions of immortals: those that the player has found (activeIDs) and owns (infos).
struct LocalXianFuInfo {
  int32_t times{};
  std::vector<int32_t> infos, activeIDs;
};

struct PalaceInfo {
  tsl::ordered_map<int32_t, Shared<JianZaoInfo>> JianZaoInfos;
  std::optional<LocalLingShouYuanInfo> _LingShouYuan;
  std::optional<LocalXunTianJingInfo> localXunTianJingInfo;
  std::optional<::LocalXianFuInfo> LocalXianFuInfo;
  int32_t JKTime{};  // when its mine was last emptied, if it isn't the player's own
};
