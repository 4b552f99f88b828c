// Handles the server's replies about places on the world map and the people there.

#include <ranges>

#include "config/item.h"
#include "core/MessageManger.h"
#include "features/map/MapChoosePanel.h"
#include "features/map/TownPanel.h"
#include "features/map/WorldMapPanel.h"
#include "features/map/map.h"
#include "features/realm/XianJieChangeManager.h"
#include "net/Answers.h"
#include "protocol/castle.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "protocol/welfare.h"
#include "rules/rarepieces.h"
#include "ui/screen.h"

using GameServerMessage::TocCastleNpcOP, GameServerMessage::TocUpdateYeWaiBossInfo;

namespace {

template <class T>
void HideIfThere() {
  if (T::_instance) T::_instance->Hide();
}

// Takes the player to the immortal world or back to the mortals, and closes the pages of the map.
void PassToOtherRealm(const CastleNpcData& guide) {
  if (XianJieChangeManager::_instance) XianJieChangeManager::_instance->Pass();
  HideIfThere<MapChoosePanel>();
  if (TownPanel* town = TownOf(guide)) town->Hide();
  HideIfThere<MapNpcPanel>();
  HideIfThere<WorldMapPanel>();
}

// Tells the player that he has accepted a quest, and ends the conversation about it.
void TellAccepted(const CastleNpcData& npc, const Task* task) {
  if (task) MessageManger::Show("接受任务：" + task->name);
  TownPanel* town = TownOf(npc);
  if (!town || !town->IsTalkingTo(npc)) return;
  town->CloseNpc(/*is_Chose=*/true);  // ends the conversation
  if (npc.mapID != penglai) town->Hide();
}

// Tells the player each reward of a finished quest. Then the person says his first words again, and
// can offer his next quest. On the island Penglai, the conversation ends instead.
void TellFinished(const CastleNpcData& npc, const Task* task) {
  if (task) {
    constexpr std::string_view comma = "、";
    MessageManger::Show("完成任务：" + task->name);
    for (const auto reward : std::views::split(std::string_view(task->rewardDesc), comma))
      MessageManger::Show(fmt::format("获得：{}", std::string_view(reward.begin(), reward.end())));
  }
  TownPanel* town = TownOf(npc);
  if (!town || !town->IsTalkingTo(npc)) return;
  if (npc.mapID == penglai)
    town->CloseNpc(/*is_Chose=*/true);  // ends the conversation
  else
    town->UpdateShowChosen();  // shows the first words
}

// Tells the player what he got for a piece of rare equipment, whose kinds are numbered from 1.
void TellRecycled(int kind) {
  MessageManger::Show("回收成功");
  const RareGear* rare = RareGearOf(kind);
  if (!rare) return;
  for (const auto& item : rare->items)
    MessageManger::Show(fmt::format("{}x{}", Tables().inventory[item.id].name, item.count));
  MessageManger::Show(fmt::format("门派贡献x{}", rare->contributions));
}

void TellFailed(int operation) {
  if (operation == PeopleOp::GiveTask) MessageManger::Show("接受任务操作失败");
  if (operation == PeopleOp::EndTask) MessageManger::Show("完成任务操作失败");
  if (operation == PeopleOp::DrawBlood) MessageManger::Show("凝练精血操作失败");
}

// Tells the player what his choice in a conversation has led to.
void OnNpcAnswer(const TocCastleNpcOP& reply) {
  // The first number is the person's id. The second depends on opType, and can be a quest's id.
  const CastleNpcData& npc = Tables().castleNpcData[reply.param32s.at(0)];
  const int param = reply.param32s.size() > 1 ? reply.param32s[1] : 0;
  if (!reply.bSuccess) return TellFailed(reply.opType);
  using namespace PeopleOp;
  switch (reply.opType) {
    case GiveTask:
      return TellAccepted(npc, Tables().taskData.Find(param));
    case EndTask:
      return TellFinished(npc, Tables().taskData.Find(param));
    case TradeExp:
    case TradeCoins:
      return MessageManger::Show("凝练修为成功");
    case DrawBlood:
      return MessageManger::Show("凝练成功");
    case TakeRarePiece:
      return TellRecycled(param);
    case DrawDragonBlood:
      return MessageManger::Show("提取成功");
    case ChangeRealm:
      return PassToOtherRealm(npc);
    case ChangeWorld:
      return WorldMapPanel::Instance().Show();
  }
}

void OnBossInfo(const TocUpdateYeWaiBossInfo& reply) {
  if (!reply.infos.empty() && MapNpcPanel::_instance)
    MapNpcPanel::_instance->UpdateDesc(reply.infos[0]);
}

}  // namespace

void AddMapAnswers() {
  using namespace PeopleOp;
  Answers<TocCastleNpcOP>::On({GiveTask, EndTask, TradeExp, DrawBlood, TakeRarePiece, TradeCoins,
                               DrawDragonBlood, ChangeRealm, ChangeWorld},
                              OnNpcAnswer);
  Answers<TocUpdateYeWaiBossInfo>::On({BossesFor::People}, OnBossInfo);
}

// Only saves the details of a place. OpenDetails then opens the panel that shows them.
void LogicModel::STocGetCastleDetailInfo(const TocGetCastleDetailInfo& reply) {
  if (!reply.info) return;
  if (reply.info->yiJiInfo) {
    PlayerInfoForSocket::_instance->YiJiTimes = reply.info->yiJiInfo->times;
    Notifier::Notify(PlayerChange::Ruins);
  }
  const auto castle = Player().GetCastleInfo(reply.id);
  if (!castle) return;
  castle->openFlag = reply.info->openFlag;
  // If this reply leaves out some details, the old ones stay.
  const auto before = std::exchange(castle->info, reply.info);
  if (!before) return;
  if (!castle->info->guajiInfo) castle->info->guajiInfo = before->guajiInfo;
  if (!castle->info->yiJiInfo) castle->info->yiJiInfo = before->yiJiInfo;
}
