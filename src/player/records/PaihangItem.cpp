#include "player/records/PaihangItem.h"

#include "core/ToolManager.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"

using namespace GameServerMessage;

void PaihangItem::SetPaihangItem(const RankData& place, const RankViewInfo& player) {
  pos = place.rankIndex;
  uid = place.actorID;
  data = place.data;
  lv = player.lv;
  name = ToolManager::GetUTF8Str(player.name);
  power = player.power;
  vipLv = player.vipLv;
  headIcon = player.headIcon;
}

void PaihangItem::SetPaihangItem(const WorldBossPaiHangBangInfo& info) {
  pos = info.index;
  uid = info.actorID;
  data = info.damage;
  key = info.actorKey;
  serverID = ToolManager::GetServerID(key);
  name = ToolManager::GetUTF8Str(info.name);
}
