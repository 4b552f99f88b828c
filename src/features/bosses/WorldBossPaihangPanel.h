#pragma once

#include "player/OfRole.h"
#include "ui/RankingPanel.h"
#include "ui/SinglePanel.h"

namespace GameServerMessage {
struct WorldBossPaiHangBangInfo;
}

// The ranking of players by the damage that they have done to a boss.
class WorldBossPaihangPanel final : public SinglePanel<WorldBossPaihangPanel, RankingPanel> {
 public:
  // Call one of these before Show. With `bossId`, the panel also shows the rewards for the ranks.
  void SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex, int64_t myDamage,
                            int bossId);
  void SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex, int64_t myDamage,
                            const std::string& titleName);

  static void Ask(int bossID, int menpaiID = 0);
  static void Open(const std::vector<GameServerMessage::WorldBossPaiHangBangInfo>& infos,
                   int64_t myDamage, int bossId);

  static inline OfRole<int> asked;  // the boss whose ranking the player requested most recently
};
