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
  // Call one of these functions before Show. The second one also sets the title of the ranking. It
  // is for rankings whose players come from several servers.
  void SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex, int64_t myDamage,
                            int bossId);
  void SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex, int64_t myDamage,
                            const std::string& titleName);

  // Requests the ranking of a boss. The reply opens the panel. If the boss is the guardian of a
  // sect, pass the sect's id as well.
  static void Ask(int bossID, int menpaiID = 0);
  // Opens the panel with a ranking from the server. `myDamage` is the damage of the player himself,
  // who may not be in the ranking.
  static void Open(const std::vector<GameServerMessage::WorldBossPaiHangBangInfo>& infos,
                   int64_t myDamage, int bossId);

  static inline OfRole<int> asked;  // the boss whose ranking was last requested
};
