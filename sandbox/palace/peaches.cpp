// The peach garden offers tasks, which make its tree angry. In the end, the player can tame it.

#include "rules/peaches.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/taskrows.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "sandbox/pairs.h"
#include "sandbox/palace/grounds.h"
#include "sandbox/palace/palace.h"
#include "sandbox/quests/tasks.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  TamingTask = Paired::PanTaoYuanOverTaskID,
  DayTask = Paired::PanTaoYuanTaskID,
  Anger = Paired::PanTaoYuanFengNuValue,
  FreeTasks = Paired::PanTaoYuanTimes,
  IsDone = Paired::PanTaoYuanTaskFinish
};
constexpr int32_t angerPerTask = 10;

void RemoveTask(Visit& visit, const TaskInfo& task) {
  visit.Push(TocUpdateTask{.Updatetype = VQPACKAGEUPDATETYPE_DEL, .tasks = {task}});
  std::erase_if(visit.player.Of<Tasks>().all,
                [id = task.taskID](const TaskInfo& each) { return each.taskID == id; });
}

void BeginTask(Visit& visit, int32_t id) {
  std::vector<TaskInfo>& tasks = visit.player.Of<Tasks>().all;
  std::erase_if(tasks, [=](const TaskInfo& each) { return each.taskID == id; });
  tasks.push_back({.taskID = id, .status = VQTASKSTATUS_ACTIVE});
  TellTasks(visit, {tasks.back()});
}

std::vector<int32_t> TasksOf(const CsvManager& tables, TaskType type) {
  std::vector<int32_t> ids;
  for (const auto [id, task] : tables.taskData)
    if (task->type == type) ids.push_back(id);
  return ids;
}

// Returns the peach garden's tasks that the player doesn't have. Refuses if he has them all.
std::vector<int32_t> TasksToOffer(const Visit& visit) {
  constexpr int32_t claimFirst = 1648;  // an error code
  std::vector<int32_t> free = TasksOf(visit.server.tables, TaskType::PanTaoYuanDayTask);
  for (const TaskInfo& task : visit.player.Of<Tasks>().all) std::erase(free, task.taskID);
  if (free.empty()) throw Refusal{claimFirst};
  return free;
}

// Makes the peach tree angrier when today's task is finished, and removes rewarded tasks.
void CountPeachTasks(Visit& visit) {
  const std::vector<TaskInfo> tasks = visit.player.Of<Tasks>().all;  // RemoveTask changes the list
  for (const TaskInfo& task : tasks) {
    const Task* row = visit.server.tables.taskData.Find(task.taskID);
    if (!row || row->type != TaskType::PanTaoYuanDayTask || task.status < VQTASKSTATUS_FINISH)
      continue;
    const bool isOfToday = visit.ValueOf(DayTask) == task.taskID;
    if (isOfToday && !visit.ValueOf(IsDone)) {
      visit.SetValue(IsDone, 1);
      visit.SetValue(Anger, std::min(mostPeachAnger, visit.ValueOf(Anger) + angerPerTask));
    }
    if (task.status != VQTASKSTATUS_REWARD) continue;
    if (isOfToday) visit.SetValue(DayTask, 0);
    RemoveTask(visit, task);
  }
}

// Gives the player a random task for his peach garden. Without a free one, he must pay for it.
void TakeTask(Visit& visit) {
  const std::vector<int32_t> tasks = TasksToOffer(visit);
  if (visit.ValueOf(FreeTasks) > 0)
    visit.AddToValue(FreeTasks, -1);
  else
    visit.Pay(VQPROPTYPE_DIAMOND, peachTaskPrice);
  const int32_t task = tasks[size_t(visit.server.dice.Draw(0, int32_t(tasks.size())))];
  visit.SetValue(DayTask, task);
  BeginTask(visit, task);
}

void GiveUpTask(Visit& visit) {
  const TaskInfo task{.taskID = visit.ValueOf(DayTask), .status = VQTASKSTATUS_ACTIVE};
  visit.SetValue(DayTask, 0);
  RemoveTask(visit, task);
}

// The player takes the task to tame the tree. Taking it again would delete an unclaimed reward.
void TakeTamingTask(Visit& visit) {
  for (const TaskInfo& task : visit.player.Of<Tasks>().all)
    if (task.taskID == visit.ValueOf(TamingTask) && task.status != VQTASKSTATUS_REWARD)
      throw Refusal{RET_MENPAI_YOUHAVERECVTASKID};
  visit.SetValue(Anger, 0);
  BeginTask(visit, visit.ValueOf(TamingTask));
}

// The player takes or gives up today's task in his peach garden. Each finished task makes the peach
// tree angrier. When its anger is at its height, he can take the task to tame it (TakeLast).
void DealWithTask(Visit& visit, const TosBuildingOP& ask, TocBuildingOP&) {
  if (!FindBuilding(visit.player, Building::Peaches) || ask.params.empty()) throw Refusal{RET_FAIL};
  using namespace PeachChoice;
  const int32_t choice = ask.params[0];
  const bool hasTask = visit.ValueOf(DayTask), isDone = visit.ValueOf(IsDone);
  if (choice == Take && !hasTask && !isDone) return TakeTask(visit);
  if (choice == GiveUp && hasTask && !isDone) return GiveUpTask(visit);
  if (choice == TakeLast && visit.ValueOf(Anger) >= mostPeachAnger) return TakeTamingTask(visit);
  throw Refusal{RET_FAIL};
}

}  // namespace

std::vector<ItemInfo> PeachesFor(const Task& task, const Player& player) {
  constexpr int32_t peach = 542;
  const BuildingInfo* garden = FindBuilding(player, Building::Peaches);
  if (task.type != TaskType::PanTaoYuanDayTask || !garden) return {};
  return {{.id = peach, .count = garden->addLv + 1}};
}

void AnswerPeaches(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) {
    // There is only one such task. The player can take it when the peach tree is angry enough.
    const auto tamingTasks = TasksOf(server.tables, TaskType::PanTaoYuanOverTask);
    if (!tamingTasks.empty()) player.SetValue(TamingTask, tamingTasks[0]);
  });
  server.AtNewDay([](Player& player) {
    player.SetValue(FreeTasks, 1);
    // The player keeps a task that he hasn't done yet.
    if (player.ValueOf(IsDone)) player.SetValue(DayTask, 0);
    player.SetValue(IsDone, 0);
  });
  server.AtLogin([](Visit& visit) {
    visit.PushValues({TamingTask, DayTask, Anger, FreeTasks, IsDone});
  });
  server.On(&TosBuildingOP::type, BuildingOp::PeachTask, DealWithTask);
  server.AfterAnswers(CountPeachTasks);
}
