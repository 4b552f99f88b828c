#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/vip.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "engine/Schedule.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/dungeon.h"
#include "protocol/partner.h"
#include "ui/Panel.h"

void LogicModel::STocIsNewDay(const TocIsNewDay& reply) {
  isCacheNewDay = true;
  if (reply.serverTime) Main::_instance->SetGameServerTime(reply.serverTime);
  if (PlayerInfoForSocket::_instance->isEnterGame) ClearSTocIsNewDayChacheData();
  // Redraws all pages a second later, when the server has sent the new day's values.
  After(1, {this, Panel::UpdateAll});
}

namespace {

// Names the items that the player gets each day for his membership.
void TellDailyGifts(int vipLevel) {
  const VipData* vip = CsvManager::_instance->vipData.Find(vipLevel);
  if (!vip || vip->inventoryIDs.empty() || vip->inventoryIDs[0] == 0) return;
  MessageManger::Show(vip->name + "每日奖励");
  for (const auto& [id, count] : Counted(vip->inventoryIDs, vip->inventoryNums))
    MessageManger::ShowAddItem(id, count);
}

}  // namespace

// Tells the player that a new day has begun, if he hasn't heard it yet.
void LogicModel::ClearSTocIsNewDayChacheData() {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  const bool isUntold = std::exchange(isCacheNewDay, false);
  if (!isUntold || player.leijidengluDays <= 1) return;
  MessageManger::Show("今天是新的一天！");
  TellDailyGifts(player.vipLevel);
}

void LogicModel::STocSendNotice(const TocSendNotice& reply) {
  cache_notice = ToolManager::GetUTF8Str(reply.notice);
}
