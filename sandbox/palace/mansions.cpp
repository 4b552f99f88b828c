// Ruined mansions (xianfu), each with a dungeon. A player can hold up to five.

#include "rules/mansions.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/home.h"
#include "config/taskrows.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "sandbox/palace/grounds.h"
#include "sandbox/palace/palace.h"
#include "sandbox/quests/tasks.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

void TellMansions(Visit& visit) {
  TellChange(visit, PalacePart::Mansions, {.xianfu = PalaceOf(visit.player).xianfu});
}

// Returns whether the player knows this ruin. He finds some ruins by finishing a chain of tasks.
bool HasFound(const CsvManager& tables, const Player& player, const XianFuData& ruin) {
  if (std::ranges::count(PalaceOf(player).xianfu->activeids, ruin.id)) return true;
  const int32_t chainToFinish = ruin.param1;
  return IsFoundByStory(ruin) &&
         std::ranges::any_of(player.Of<Tasks>().all, [&](const TaskInfo& task) {
           const Task* row = tables.taskData.Find(task.taskID);
           // Only the last task of a chain keeps this status. The others make way for the next.
           return row && row->taskItemid == chainToFinish && task.status == VQTASKSTATUS_REWARD;
         });
}

// The player buys a ruin that he has found, which then is one of his mansions.
void Buy(Visit& visit, const XianFuData& ruin) {
  std::vector<int32_t>& held = PalaceOf(visit.player).xianfu->ids;
  if (std::ssize(held) >= mostMansions || !HasFound(visit.server.tables, visit.player, ruin))
    throw Refusal{RET_FAIL};
  if (visit.player.props->JingjieLevel < ruin.jingJie) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  visit.Pay(VQPROPTYPE_DIAMOND, ruin.diamond);
  held.push_back(ruin.id);
}

void BuyOrGiveUp(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  const bool isBuilt = FindBuilding(visit.player, Building::Mansions);
  if (!isBuilt || ask.params.size() < 2) throw Refusal{RET_FAIL};
  const int32_t choice = ask.params[0], id = ask.params[1];
  const XianFuData* ruin = visit.server.tables.XianFuDatas.Find(id);
  std::vector<int32_t>& owned = PalaceOf(visit.player).xianfu->ids;
  const bool isOwned = std::ranges::count(owned, id) > 0;
  if (choice == RuinChoice::Forget && isOwned)
    std::erase(owned, id);
  else if (choice == RuinChoice::Choose && ruin && !isOwned)
    Buy(visit, *ruin);
  else
    throw Refusal{RET_FAIL};
  TellMansions(visit);
}

}  // namespace

bool MayEnterMansion(const Player& player, int32_t mansion) {
  const auto& held = PalaceOf(player).xianfu;
  return held && held->times > 0 && std::ranges::count(held->ids, mansion) > 0;
}

void LeaveMansion(Visit& visit) {
  int32_t& times = PalaceOf(visit.player).xianfu->times;
  times = std::max(times - 1, 0);
  TellMansions(visit);
}

void AnswerMansions(GameServer& server) {
  server.On(&TosBuildingOP::type, BuildingOp::Ruin, BuyOrGiveUp);
}
