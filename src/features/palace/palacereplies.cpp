#include "config/home.h"
#include "config/taskrows.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/palace/JianZaoPanel.h"
#include "features/palace/grounds.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "ui/PagesAbove.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Stores what the server has sent about a palace: all of it, or one part that has changed. If
// something was removed from that part, updateType is negative, such as -PalacePart::Buildings.
void StorePalace(const TocUpdateDaoChangInfo& reply, bool isVisited) {
  auto& player = *PlayerInfoForSocket::_instance;
  PalaceInfo& palace = isVisited ? *player.visitedPalace : *player.palace;
  const bool isWhole = reply.updateType == PalacePart::All, isRemoved = reply.updateType < 0;
  const auto tells = [&](int32_t part) {
    return isWhole || reply.updateType == part || reply.updateType == -part;
  };
  if (isWhole) palace = {};
  std::string& name = isVisited ? player.EnjoyName : player.daochangName;
  name = reply.name;
  // The time when the gold mine was last emptied. PalaceInfo only has it for visited palaces.
  int& lastCollected = isVisited ? palace.JKTime : player.JKTime;
  lastCollected = reply.jKShouQuTime;
  if (tells(PalacePart::Buildings)) player.SetJianZaoInfo(reply.infos, !isRemoved, isVisited);
  if (tells(PalacePart::Beasts) && reply.shouyuan)
    player.SetLingShouYuanInfo(*reply.shouyuan, !isRemoved, isVisited);
  if (tells(PalacePart::Patrol) && reply.xuntian) player.SetXunTianInfo(*reply.xuntian, isVisited);
  if (tells(PalacePart::Mansions) && reply.xianfu) player.SetXianFuInfo(*reply.xianfu, isVisited);
  Notifier::Notify(PlayerChange::Palace);
}

std::string NameOfTask(int id) {
  const Task* task = Tables().taskData.Find(id);
  return task ? task->name : "";
}

// Tells the player that he has taken or given up a task in the peach garden.
void OnPeachTask(const TocBuildingOP& reply) {
  switch (reply.params.empty() ? -1 : reply.params[0]) {
    case PeachChoice::Take:
      return MessageManger::Show("领取任务：" + NameOfTask(Player().PanTaoYuanTaskID));
    case PeachChoice::GiveUp:
      return MessageManger::Show("放弃任务成功");
    case PeachChoice::TakeLast:
      return MessageManger::Show("领取终极任务：" + NameOfTask(Player().PanTaoYuanOverTaskID));
    default:
      return;
  }
}

}  // namespace

// Stores a palace from the server. If the player has asked for it and still waits, opens its page.
void LogicModel::STocUpdateDaoChangInfo(const TocUpdateDaoChangInfo& reply) {
  // For the player's own palace, actorID has one of these values instead of the owner's id.
  constexpr int ownUnrequested = -1, ownRequested = 0;
  if (reply.actorID == ownUnrequested) {
    // XianJieStep says whether the player has a palace. He may have just got this one.
    PlayerInfoForSocket::_instance->XianJieStep = reply.yindaoFlag;
    return StorePalace(reply, /*isVisited=*/false);
  }
  const bool isOwn = reply.actorID == ownRequested;
  StorePalace(reply, /*isVisited=*/!isOwn);
  if (HasPlayerLeft()) return;
  // The player may have left his own palace open below the chat, which has led him to this one.
  if (!isOwn) PagesAbove::Close("JianZaoPanel");
  MyLauncher::BaseCreatorShow("JianZaoPanel", isOwn);
}

// Tells the player that the server has done what he wanted for a building.
void LogicModel::STocBuildingOP(const TocBuildingOP& reply) {
  using namespace BuildingOp;
  if (!reply.isSuccess) return;
  const auto endPlacing = [](const char* toast) {
    MessageManger::Show(toast);
    if (JianZaoPanel::_instance) JianZaoPanel::_instance->EndEditing();
  };
  switch (reply.type) {
    case Build:
      return endPlacing("建造成功");
    case Raise: {
      MessageManger::Show("升级成功");
      const JIanZaoData* row = Tables().jianzaodata.Find(reply.cfgID);
      // The building's page shows the new level.
      if (row && MyLauncher::Find(row->param2))
        MyLauncher::BaseCreatorShow(row->param2, Grounds::Find(reply.cfgID));
      return;
    }
    case PullDown:
      return MessageManger::Show("拆除成功");
    case Move:
      return endPlacing("操作成功");
    case PeachTask:
      return OnPeachTask(reply);
    case Mine:
      return MessageManger::Show("获取金币x" + ToolManager::NumShow(reply.coinNum));
    default:
      return;
  }
}
