#pragma once

#include "player/OfRole.h"
#include "ui/OlderPanel.h"
#include "ui/RankingPanel.h"

struct BossData;

namespace GameServerMessage {
struct WorldBossPaiHangBangInfo;
}

// Who has hit a boss hardest.
class WorldBossPaihangPanel final : public OlderPanel<WorldBossPaihangPanel, RankingPanel> {
 public:
  // Say first whose ranking it is, then show the panel. Without a boss it has a title of its own,
  // and its players come from several servers.
  void SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex, int64_t myDamage,
                            int bossId);
  void SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex, int64_t myDamage,
                            const std::string& titleName);

  // Asks the server for the ranking of a boss, which opens the panel. The sect has bosses of its
  // own.
  static void Ask(int bossID, int menpaiID = 0);
  // As the server ranks them.
  static void Open(const std::vector<GameServerMessage::WorldBossPaiHangBangInfo>& infos,
                   int64_t myDamage, int bossId);

  static inline OfRole<int> asked;  // whose ranking was asked for last
};
