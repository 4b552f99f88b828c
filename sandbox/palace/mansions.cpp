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

void Tell(Visit& visit) {
  TocUpdateDaoChangInfo push = NewsOf(visit.player, PalacePart::Mansions);
  push.xianfu = PalaceOf(visit.player).xianfu;
  visit.Push(push);
}

bool HasFound(const CsvManager& tables, const Player& player, const XianFuData& ruin) {
  if (std::ranges::count(PalaceOf(player).xianfu->activeids, ruin.id)) return true;
  return IsFoundByStory(ruin) &&
         std::ranges::any_of(player.Of<Tasks>().all, [&](const TaskInfo& task) {
           const Task* row = tables.taskData.Find(task.taskID);
           return row && row->taskItemid == ruin.param1 && task.status == VQTASKSTATUS_REWARD;
         });
}

void Hold(Visit& visit, const XianFuData& ruin) {
  std::vector<int32_t>& held = PalaceOf(visit.player).xianfu->ids;
  if (std::ssize(held) >= mostMansions || !HasFound(visit.server.tables, visit.player, ruin))
    throw Refusal{RET_FAIL};
  if (visit.player.props->JingjieLevel < ruin.jingJie) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  visit.Pay(VQPROPTYPE_DIAMOND, ruin.diamond);
  held.push_back(ruin.id);
}

void ChooseOrForget(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  using namespace RuinChoice;
  BuildingOf(visit, Building::Mansions);
  std::vector<int32_t>& held = PalaceOf(visit.player).xianfu->ids;
  const int32_t id = ask.params.size() < 2 ? 0 : ask.params[1];
  const XianFuData* row = visit.server.tables.XianFuDatas.Find(id);
  const bool isHeld = std::ranges::count(held, id) > 0;
  if (!row || isHeld != (ask.params[0] == Forget)) throw Refusal{RET_FAIL};
  if (isHeld)
    std::erase(held, id);
  else
    Hold(visit, *row);
  Tell(visit);
}

}  // namespace

bool MayEnterMansion(const Player& player, int32_t mansion) {
  const auto& held = PalaceOf(player).xianfu;
  return held && held->times > 0 && std::ranges::count(held->ids, mansion) > 0;
}

void LeaveMansion(Visit& visit) {
  int32_t& times = PalaceOf(visit.player).xianfu->times;
  times = std::max(times - 1, 0);
  Tell(visit);
}

void AnswerMansions(GameServer& server) {
  server.On(&TosBuildingOP::type, BuildingOp::Ruin, ChooseOrForget);
}
