#pragma once

#include "player/OfRole.h"
#include "ui/RankingPanel.h"
#include "ui/SinglePanel.h"

struct BossData;

namespace GameServerMessage {
struct WorldBossPaiHangBangInfo;
}

// The ranking of players by the damage that they have done to a boss.
class WorldBossPaihangPanel final : public SinglePanel<WorldBossPaihangPanel, RankingPanel> {
 public:
  // Call one of these first, then show the panel. The second is for rankings without a boss, whose
  // players come from several servers.
  void SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex, int64_t myDamage,
                            int bossId);
  void SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex, int64_t myDamage,
                            const std::string& titleName);

  // Asks the server for the ranking of a boss. The answer opens the panel. For a boss of a sect the
  // sect's id goes along.
  static void Ask(int bossID, int menpaiID = 0);
  // Opens the panel with the places that the server has sent.
  static void Open(const std::vector<GameServerMessage::WorldBossPaiHangBangInfo>& infos,
                   int64_t myDamage, int bossId);

  static inline OfRole<int> asked;  // the boss whose ranking was asked for last
};
