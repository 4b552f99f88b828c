#include "sandbox/palace/grounds.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/home.h"
#include "protocol/ids.h"
#include "protocol/operations.h"

using namespace GameServerMessage;

TocUpdateDaoChangInfo& PalaceOf(const Player& player) {
  return player.Of<TocUpdateDaoChangInfo>();
}

BuildingInfo& BuildingOf(Visit& visit, int32_t id) {
  return Find(PalaceOf(visit.player).infos, &BuildingInfo::cfgID, id, QuorinProto::RET_FAIL);
}

const BuildingInfo* FindBuilding(const Player& player, int32_t id) {
  const std::vector<BuildingInfo>& all = PalaceOf(player).infos;
  const auto building = std::ranges::find(all, id, &BuildingInfo::cfgID);
  return building == all.end() ? nullptr : &*building;
}

const JIanZaoData& LevelOf(const CsvManager& tables, const BuildingInfo& building) {
  return tables.jianzaodata[building.cfgID + building.addLv];
}

TocUpdateDaoChangInfo NewsOf(const Player& player, int32_t part) {
  const TocUpdateDaoChangInfo& own = PalaceOf(player);
  return {.actorID = -1,
          .updateType = part,
          .name = own.name,
          .yindaoFlag = own.yindaoFlag,
          .jKShouQuTime = own.jKShouQuTime};
}

void TellPatrol(Visit& visit) {
  TocUpdateDaoChangInfo push = NewsOf(visit.player, PalacePart::Patrol);
  push.xuntian = PalaceOf(visit.player).xuntian;
  visit.Push(push);
}
