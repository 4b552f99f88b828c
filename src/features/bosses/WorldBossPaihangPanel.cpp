#include "features/bosses/WorldBossPaihangPanel.h"

#include "config/boss.h"
#include "core/ToolManager.h"
#include "protocol/dungeon.h"
#include "protocol/welfare.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

std::string DamageLine(int64_t damage) {
  return "伤害：" + ToolManager::NumShow(damage);
}

// Returns the title of a boss's ranking, or an empty text for bosses that belong to one player.
std::string TitleOf(const BossData& boss) {
  const auto title = [&](const char* event) { return event + boss.name + "挑战伤害排行信息"; };
  switch (boss.type) {
    using enum BossType;
    case WorldBoss:
      return title("魔神来袭-");
    case YewaiBoss:
      return title("野外首领-");
    case TianGouBoss:
      return title("天狗活动-");
    case RoomBoss:
      return title("雷劫-");
    case MenPaiBoss:
      return title("门派首领-");
    case SelfBoss:
    case Zhuzai:
    case YuanzhuBoss:
      return "";
    default:
      return "伤害排行信息";
  }
}

}  // namespace

// Sets the players' ranking by damage to this boss. `myIndex` is the player's own place in it.
void WorldBossPaihangPanel::SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex,
                                                 int64_t myDamage, int bossId) {
  const BossData* boss = Tables().bossData.Find(bossId);
  // The type of a ranking says which rewards stand beside its places.
  int type = boss ? boss->rankType : Ranking::withoutRewards;
  const bool isOfSect = boss && boss->type == BossType::MenPaiBoss;
  if (isOfSect) type = Ranking::withinSect;  // only the members of one sect attack this boss
  SetRanks(std::move(listData), type, myIndex, DamageLine(myDamage));
  const std::string title = boss ? TitleOf(*boss) : "伤害排行信息";
  if (!title.empty()) SetTitle(title);  // Bosses that belong to one player have none.
}

void WorldBossPaihangPanel::SetDmagedPaihangInfo(std::vector<PaihangItem> listData, int myIndex,
                                                 int64_t myDamage, const std::string& titleName) {
  SetRanks(std::move(listData), Ranking::withoutRewards, myIndex, DamageLine(myDamage));
  SetTitle(titleName);
}

void WorldBossPaihangPanel::Open(const std::vector<WorldBossPaiHangBangInfo>& infos,
                                 int64_t myDamage, int bossId) {
  std::vector<PaihangItem> places(infos.size());
  for (size_t i = 0; i < infos.size(); ++i) places[i].SetPaihangItem(infos[i]);
  const int own = PlaceOf(Player().actorID, places);
  Instance().SetDmagedPaihangInfo(std::move(places), own, myDamage, bossId);
  Instance().Show();
}

void WorldBossPaihangPanel::Ask(int bossID, int menpaiID) {
  *asked = bossID;
  if (menpaiID)
    Model().CTosActorWorldBossRankData(menpaiID, bossID).ShowWait();
  else
    Model().CTosActorWorldBossRankData({bossID}).ShowWait();
}

// If nobody has hit the boss yet, the reply is empty, and so is the ranking that this shows.
void LogicModel::STocActorWorldBossRankData(const TocActorWorldBossRankData& reply) {
  const auto ranking = reply.paihangbangs.empty()
                           ? WorldBossPaiHangBangInfos{.bossid = *WorldBossPaihangPanel::asked}
                           : reply.paihangbangs[0];
  WorldBossPaihangPanel::Open(ranking.infos, ranking.Minedamage, ranking.bossid);
}

void LogicModel::STocUpdateYeWaiBossRank(const TocUpdateYeWaiBossRank& reply) {
  WorldBossPaihangPanel::Open(reply.infos, reply.Minedamage, reply.bossid);
}
