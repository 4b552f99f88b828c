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
  const char* event = "";
  switch (boss.type) {
    using enum BossType;
    case WorldBoss:
      event = "魔神来袭-";
      break;
    case YewaiBoss:
      event = "野外首领-";
      break;
    case TianGouBoss:
      event = "天狗活动-";
      break;
    case RoomBoss:
      event = "雷劫-";
      break;
    case MenPaiBoss:
      event = "门派首领-";
      break;
    case SelfBoss:
    case Zhuzai:
    case YuanzhuBoss:
      return "";
    default:
      return "伤害排行信息";
  }
  return event + boss.name + "挑战伤害排行信息";
}

}  // namespace

// Sets the ranking of the players by their damage to this boss. `myIndex` is the player's own
// place in it.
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

// Opens the ranking of the players by their damage to this boss.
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

// If nobody has hit the boss yet, the reply is empty. This then shows an empty ranking for the
// requested boss.
void LogicModel::STocActorWorldBossRankData(const TocActorWorldBossRankData& reply) {
  const auto ranking = reply.paihangbangs.empty()
                           ? WorldBossPaiHangBangInfos{.bossid = *WorldBossPaihangPanel::asked}
                           : reply.paihangbangs[0];
  WorldBossPaihangPanel::Open(ranking.infos, ranking.Minedamage, ranking.bossid);
}

void LogicModel::STocUpdateYeWaiBossRank(const TocUpdateYeWaiBossRank& reply) {
  WorldBossPaihangPanel::Open(reply.infos, reply.Minedamage, reply.bossid);
}
