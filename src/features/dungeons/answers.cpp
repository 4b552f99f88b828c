// Shows the replies about dungeons and towers. The server has already sent the changed data.

#include "config/boss.h"
#include "config/csvmanager.h"
#include "core/MessageManger.h"
#include "features/combat/LixianPanel.h"
#include "features/dungeons/FloorChallenge.h"
#include "features/servant/servant.h"
#include "protocol/arts.h"
#include "protocol/dungeon.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "ui/MyLauncher.h"
#include "ui/unwatched.h"

namespace {

void ShowReport(ServantReport kind, const GameServerMessage::TocFightSaoDangFuBen& gains) {
  MyLauncher::BaseCreatorShow("LingPuInfoPanel", static_cast<int>(kind), gains);
}

// Returns whether the player's servant has the task to collect this tower's rewards.
bool IsServantIn(int tower) {
  const SpiritServant* servant = SpiritServant::AtWork();
  return servant && servant->TaskEquality(Towers, tower);
}

}  // namespace

namespace GameServerMessage {

// Shows the rewards of a sweep, which clears a dungeon or a tower without fighting.
void LogicModel::STocFightSaoDangFuBen(const TocFightSaoDangFuBen& reply) {
  if (!reply.bSuccess) return;
  // If the player's servant is at work, he has collected these rewards, and reports them.
  if (SpiritServant::AtWork()) return ShowReport(ServantReport::Sweep, reply);
  LixianPanel::Instance().SaodangShow(reply);
  if (reply.fubenType == VQINSTANCETYPE_SINGLE) MessageManger::Show(" 副本扫荡成功 ");
}

void LogicModel::STocBuyFuBenTimes(const TocBuyFuBenTimes& reply) {
  if (!reply.bIsSuccess) return;
  if (reply.fubenTypeFlag == TeamFor::Ruins) return MessageManger::Show("购买成功");
  if (const FubenData* dungeon = Tables().fubendata.Find(reply.fubenID))
    MessageManger::Show(dungeon->name + " 挑战次数增加1次");
}

// After the reset of a tower, takes the rewards of all floors that the player has beaten before.
void LogicModel::STocTiaoZhanFuBenChongZhi(const TocTiaoZhanFuBenChongZhi& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show("重置成功！");
  const FloorChallenge tower(reply.fubenid);
  if (!IsServantIn(reply.fubenid) && tower.WhyNoSweep().empty()) tower.Sweep();
}

void LogicModel::STocBuyTiaoZhanChongZhiTimes(const TocBuyTiaoZhanChongZhiTimes& reply) {
  if (reply.bSuccess) MessageManger::Show("重置次数+1");
}

void LogicModel::STocWuJinLianYuRankData(const TocWuJinLianYuRankData& reply) {
  MyLauncher::BaseCreatorShow("WujinshilianPaiHangPanel", reply);
}

void LogicModel::STocResetTianJiZhiZheng(const TocResetTianJiZhiZheng& reply) {
  if (reply.bSuccess) MessageManger::Show("重置成功！");
}

void LogicModel::STocRewardTianJiZhiZheng(const TocRewardTianJiZhiZheng& reply) {
  if (SpiritServant::AtWork() && reply.saodangReward)
    ShowReport(ServantReport::Gate, *reply.saodangReward);
}

}  // namespace GameServerMessage
