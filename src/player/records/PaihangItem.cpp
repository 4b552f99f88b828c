#include "player/records/PaihangItem.h"

#include "core/ToolManager.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"

using namespace GameServerMessage;

// Fills a place in a ranking with the player who has reached it.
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

// Fills a place in the ranking for a world boss, which compares the damage that players have done.
void PaihangItem::SetPaihangItem(const WorldBossPaiHangBangInfo& info) {
  pos = info.index;
  uid = info.actorID;
  data = info.damage;
  key = info.actorKey;
  serverID = ToolManager::GetServerID(key);
  name = ToolManager::GetUTF8Str(info.name);
}
