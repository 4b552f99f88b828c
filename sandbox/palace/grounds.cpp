/*
 * Finds a player's palace record and its buildings, and pushes changes to the client. Callers
 * alter the record first, since TellChange copies its current name, flag and mine time into each
 * message.
 */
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

// The pointer leads into the palace's own vector, so adding or erasing buildings can invalidate
// it.
const BuildingInfo* FindBuilding(const Player& player, int32_t id) {
  const std::vector<BuildingInfo>& all = PalaceOf(player).infos;
  const auto building = std::ranges::find(all, id, &BuildingInfo::cfgID);
  return building == all.end() ? nullptr : &*building;
}

const JIanZaoData& LevelOf(const CsvManager& tables, const BuildingInfo& building) {
  // Levels have consecutive ids: cfgID 100 with addLv 2 reads row 102.
  return tables.jianzaodata[building.cfgID + building.addLv];
}

// Tells the client what has changed in one part of the palace, such as PalacePart::Buildings.
void TellChange(Visit& visit, int32_t part, TocUpdateDaoChangInfo change) {
  const TocUpdateDaoChangInfo& palace = PalaceOf(visit.player);
  change.actorID = ownPalace;
  change.updateType = part;
  // The client takes these values from every such message.
  change.name = palace.name;
  change.yindaoFlag = palace.yindaoFlag;
  change.jKShouQuTime = palace.jKShouQuTime;
  visit.Push(change);
}

void TellPatrol(Visit& visit) {
  // Sends the whole patrol record, so losing a world needs no RemovedFrom.
  TellChange(visit, PalacePart::Patrol, {.xuntian = PalaceOf(visit.player).xuntian});
}
