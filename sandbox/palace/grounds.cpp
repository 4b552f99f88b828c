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

void RequireBuilding(Visit& visit, int32_t id) {
  BuildingOf(visit, id);
}

const BuildingInfo* FindBuilding(const Player& player, int32_t id) {
  const std::vector<BuildingInfo>& all = PalaceOf(player).infos;
  const auto building = std::ranges::find(all, id, &BuildingInfo::cfgID);
  return building == all.end() ? nullptr : &*building;
}

const JIanZaoData& LevelOf(const CsvManager& tables, const BuildingInfo& building) {
  return tables.jianzaodata[building.cfgID + building.addLv];
}

// Every such message also says how the palace is called, whether it is founded, and when the player
// last emptied its mine.
TocUpdateDaoChangInfo ChangeOf(const Player& player, int32_t part) {
  const TocUpdateDaoChangInfo& palace = PalaceOf(player);
  return {.actorID = ownPalace,
          .updateType = part,
          .name = palace.name,
          .yindaoFlag = palace.yindaoFlag,
          .jKShouQuTime = palace.jKShouQuTime};
}

void TellPatrol(Visit& visit) {
  TocUpdateDaoChangInfo push = ChangeOf(visit.player, PalacePart::Patrol);
  push.xuntian = PalaceOf(visit.player).xuntian;
  visit.Push(push);
}
