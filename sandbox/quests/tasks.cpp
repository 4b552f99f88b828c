#include "sandbox/quests/tasks.h"

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/guide.h"
#include "config/monster.h"
#include "config/story.h"
#include "config/taskrows.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "protocol/welfare.h"
#include "rules/dailytasks.h"
#include "rules/taskgoals.h"
#include "sandbox/GameServer.h"
#include "sandbox/palace/palace.h"
#include "sandbox/social/mails.h"
#include "sandbox/welfare/pass.h"

using namespace GameServerMessage;
using namespace QuorinProto;

MESSAGE(Tasks, REP(1, all), REP(2, next));

namespace {

void Push(Visit& visit, const TaskInfo& task) {
  visit.Push(TocUpdateTask{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .tasks = {task}});
}

// Returns whether somebody on the map offers this task. Other tasks start by themselves.
bool IsOffered(const Task& task) {
  return task.recNpcID != 0 && task.recDiaLog != 0;
}

CmdTaskStatus FirstStatusOf(const Task& task) {
  return IsOffered(task) ? VQTASKSTATUS_UNACTIVE : VQTASKSTATUS_ACTIVE;
}

const Task& FirstOfChain(const CsvManager& tables, const Task& task) {
  const Task* before = tables.taskData.Find(task.lastTaskID);
  return before ? FirstOfChain(tables, *before) : task;
}

// Gives the player everything that the table promises for this task.
void PayReward(Visit& visit, const Task& row) {
  for (const auto& [value, amount] : {std::pair{VQPROPTYPE_MONEY, row.coin},
                                      {VQPROPTYPE_EXP, row.yueliExp},
                                      {VQPROPTYPE_XIUWEI, row.xiuweiExp},
                                      {VQPROPTYPE_XIAYIVALUE, row.xiayiValue},
                                      {VQPROPTYPE_GONGXIAN, row.gongxian},
                                      {VQPROPTYPE_MENPAIWEIWANG, row.weiwang}})
    if (amount) visit.Gain(value, amount);
  if (row.exp) {
    CharTotalData& hero = visit.MainCharacter();
    hero.mainData->exp += row.exp;
    visit.PushExp(hero);
  }
  if (row.zhanlingExp) AddPassSpirit(visit, row.zhanlingExp);
  visit.Give(ToItems(Counted(row.inventoryIDs, row.inventoryNums)));
}

// A chain that began anew before the player claimed its last reward has waited in Tasks::next.
void BeginWaitingTask(Visit& visit, TaskInfo& last, const Task& row) {
  std::vector<TaskInfo>& waiting = visit.player.Of<Tasks>().next;
  const int32_t first = FirstOfChain(visit.server.tables, row).id;
  const auto again = std::ranges::find(waiting, first, &TaskInfo::taskID);
  if (again == waiting.end()) return;
  last = *again;
  waiting.erase(again);
  Push(visit, last);
}

// Rewards a finished task, and replaces it by the next task of its chain.
void Reward(Visit& visit, TaskInfo& task, const Task& row) {
  task.status = VQTASKSTATUS_REWARD;
  Push(visit, task);
  PayReward(visit, row);
  const Task* next = visit.server.tables.taskData.Find(row.nextTaskID);
  if (!next) return BeginWaitingTask(visit, task, row);
  if (next->type == TaskType::Jingjie) return;  // the player has had these tasks from the start
  task = {.taskID = next->id,
          .value = GoesOnCounting(row, *next) ? task.value : 0,
          .status = FirstStatusOf(*next)};
  Push(visit, task);
}

bool IsInTime(const GameServer& server, const Task& task) {
  return task.type != TaskType::Activity || server.IsOn(task.value4);
}

// Removes tasks of past festivals and adds new tasks. Unclaimed rewards come by mail.
void KeepToFestivals(Visit& visit, std::vector<TaskInfo>& known) {
  const GameServer& server = visit.server;
  const auto& tasks = server.tables.taskData;
  std::vector<ItemInfo> due;
  std::erase_if(known, [&](const TaskInfo& task) {
    const Task* row = tasks.Find(task.taskID);
    if (!row || IsInTime(server, *row)) return false;
    if (task.status == VQTASKSTATUS_FINISH)
      for (const ItemInfo& item : ToItems(Counted(row->inventoryIDs, row->inventoryNums)))
        AddUp(due, item);
    return true;
  });
  if (!due.empty())
    SendMail(visit, "节日之礼", "佳节已过，道友尚有奖励未领，现随信奉上。", std::move(due));
  const auto chainOf = [&](const TaskInfo& task) {
    const Task* row = tasks.Find(task.taskID);
    return row ? row->taskItemid : 0;
  };
  for (const auto [id, task] : tasks)
    if (task->type == TaskType::Activity && task->lastTaskID == 0 && IsInTime(server, *task) &&
        !std::ranges::count(known, task->taskItemid, chainOf))
      known.push_back({.taskID = id, .status = FirstStatusOf(*task)});
}

bool BeginsAnewEachWeek(const Task& task) {
  using enum TaskType;
  return task.type == LuckyWeek || task.type == LuckyWeekPaoHuan || task.type == PiXiuWeekTask;
}

// Starts all tasks again for which `isMeant` returns true, for example the daily ones, and returns
// them. If the player has finished a task but not claimed its reward, it starts again only when he
// claims the reward.
std::vector<TaskInfo> BeginAnew(const CsvManager& tables, const Player& player,
                                bool (*isMeant)(const TaskInfo&, const Task&)) {
  std::vector<TaskInfo> begun;
  Tasks& tasks = player.Of<Tasks>();
  for (TaskInfo& task : tasks.all) {
    const Task* row = tables.taskData.Find(task.taskID);
    if (!row || !isMeant(task, *row)) continue;
    const Task& first = FirstOfChain(tables, *row);
    const TaskInfo fresh{.taskID = first.id, .status = FirstStatusOf(first)};
    std::erase_if(tasks.next, [&](const TaskInfo& each) { return each.taskID == first.id; });
    const bool isCounted = task.value > 0;  // a talk isn't, and begins again only on the next day
    const bool isLastOfChain = row->nextTaskID == 0;
    if (task.status != VQTASKSTATUS_FINISH)
      begun.push_back(task = fresh);
    else if (isCounted && isLastOfChain && row->type != TaskType::PanTaoYuanDayTask)
      tasks.next.push_back(fresh);  // the peach garden gives its next task itself
  }
  return begun;
}

TaskInfo& TaskOf(Visit& visit, const TosCastleNpcOP& ask, CmdTaskStatus status) {
  const int32_t id = ask.param32s.size() < 2 ? 0 : ask.param32s[1];
  TaskInfo& task = Find(visit.player.Of<Tasks>().all, &TaskInfo::taskID, id, RET_TASK_CANNOTFIND);
  if (task.status != status) throw Refusal{RET_TASK_UNFINISH};
  return task;
}

// The player accepts a task from somebody on the map. If he only had to talk to him, it is done.
void TakeOn(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  TaskInfo& task = TaskOf(visit, ask, VQTASKSTATUS_UNACTIVE);
  const Task& row = visit.server.tables.taskData[task.taskID];
  if (row.recDition == forContributions && visit.player.props->MenpaiGongxian < row.recParams.at(0))
    throw Refusal{RET_OTHER3_NOTENOUGHMENPAIGONGXIAN};
  const bool isTalk = row.manner == TaskManner::TalkNPC;
  task.status = isTalk ? VQTASKSTATUS_FINISH : VQTASKSTATUS_ACTIVE;
  Push(visit, task);
}

// The player reports a finished task to somebody on the map, and gives him the items that he has
// collected for it.
void HandIn(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  TaskInfo& task = TaskOf(visit, ask, VQTASKSTATUS_FINISH);
  const Task& row = visit.server.tables.taskData[task.taskID];
  if (row.manner == TaskManner::CailiaoShouji) visit.Take(/*id=*/row.value1, /*count=*/row.value2);
  Reward(visit, task, row);
  // The player's fame (mingsheng) rises by this number for each task that he hands in.
  constexpr int32_t goodName = 10;
  visit.Gain(VQPROPTYPE_MINGSHENGVALUE, goodName);
}

constexpr int32_t repeatCard = 526;

// Uses a card that starts today's rewarded tasks again.
void RepeatTasks(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  const auto isDoneForToday = [](const TaskInfo& task, const Task& row) {
    return CanBeDoneTwice(row) && task.status == VQTASKSTATUS_REWARD;
  };
  const std::vector<TaskInfo> begun = BeginAnew(visit.server.tables, visit.player, isDoneForToday);
  if (begun.empty()) throw Refusal{RET_TASK_UNFINISH};
  visit.Take(repeatCard);
  visit.Push(TocUpdateTask{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .tasks = begun});
}

// The player claims the reward for a finished task.
void TakeReward(Visit& visit, const TosOpTask& ask, TocOpTask& reply) {
  Player& player = visit.player;
  TaskInfo& task = Find(player.Of<Tasks>().all, &TaskInfo::taskID, ask.taskid, RET_TASK_CANNOTFIND);
  const Task* row = visit.server.tables.taskData.Find(ask.taskid);
  if (!row || task.status != VQTASKSTATUS_FINISH) throw Refusal{RET_TASK_UNFINISH};
  Reward(visit, task, *row);
  reply.items = PeachesFor(*row, player);  // those of the peach garden also bring peaches
  visit.Give(reply.items);
}

// Some tasks ask for a payment. The player pays, which finishes the task.
void PayForTask(Visit& visit, const TosFinishCostTypeTask& ask, TocFinishCostTypeTask&) {
  TaskInfo& task =
      Find(visit.player.Of<Tasks>().all, &TaskInfo::taskID, ask.taskID, RET_TASK_CANNOTFIND);
  const Task& row = visit.server.tables.taskData[ask.taskID];
  // He must have done the previous task of the chain, too.
  if (task.status != VQTASKSTATUS_ACTIVE || !IsPaidFor(row) ||
      !HasDone(visit.player, {row.lastTaskID}))
    throw Refusal{RET_TASK_UNFINISH};
  if (row.manner == TaskManner::ExpValue) {
    CharTotalData& hero = visit.MainCharacter();
    if (hero.mainData->exp < row.value1) throw Refusal{RET_OTHER5_NOTENOUGHSOURCETOFINISHTASK};
    hero.mainData->exp -= row.value1;
    visit.PushExp(hero);
  } else {
    visit.Pay(row.manner == TaskManner::CoinValue    ? VQPROPTYPE_MONEY
              : row.manner == TaskManner::YueliValue ? VQPROPTYPE_EXP
                                                     : VQPROPTYPE_XIUWEI,
              row.value1);
  }
  task.status = VQTASKSTATUS_FINISH;
  Push(visit, task);
}

// `DramaId` is the chapter of the story that the player reads next. After the last chapter, it is a
// number that no chapter has.
void ReadOn(Visit& visit, const TosFinishDrama& ask, TocFinishDrama&) {
  int32_t& chapter = visit.player.props->DramaId;
  const DramaData* read = visit.server.tables.dramaData.Find(ask.dramaID);
  if (!read || read->dramaID < chapter) throw Refusal{RET_FAIL};
  chapter = read->nextDramaid ? read->nextDramaid : read->dramaID + 1;
  visit.PushProps({VQPROPTYPE_DRAMAID});
}

void EndGuideStep(Visit& visit, const TosFinishYinDao& ask, TocFinishYinDao&) {
  if (!visit.server.tables.yinDaoData.Find(ask.id)) throw Refusal{RET_FAIL};
  auto& done = visit.player.Of<TocUpdateYinDaoData>().infos;
  if (!std::ranges::count(done, ask.id, &GameServerMessage::YinDaoData::id))
    done.push_back({.id = ask.id, .bFlag = true});
}

// Returns whether each new player has this task: the first of a chain, or any task for a realm.
bool IsThereFromStart(const Task& task) {
  const bool beginsByItself = !IsTakenOn(task) && task.type != TaskType::Activity;
  return task.type == TaskType::Jingjie || (task.lastTaskID == 0 && beginsByItself);
}

// Sends the player all his tasks, after updating the list.
void PushTasks(Visit& visit) {
  // Adds tasks that didn't exist yet when the player was created.
  std::vector<TaskInfo>& known = visit.player.Of<Tasks>().all;
  for (const auto [id, task] : visit.server.tables.taskData)
    if ((task->type == TaskType::Jingjie || task->type == TaskType::Dayly) &&
        !std::ranges::count(known, id, &TaskInfo::taskID))
      known.push_back({.taskID = id, .status = FirstStatusOf(*task)});
  KeepToFestivals(visit, known);
  CountLevels(visit);
  visit.Push(TocUpdateTask{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .tasks = known});
}

}  // namespace

bool HasDone(const Player& player, const std::vector<int32_t>& taskIDs) {
  const std::vector<TaskInfo>& tasks = player.Of<Tasks>().all;
  return std::ranges::all_of(taskIDs, [&](int32_t id) {
    const auto task = std::ranges::find(tasks, id, &TaskInfo::taskID);
    return task == tasks.end() || task->status >= VQTASKSTATUS_FINISH;
  });
}

void Claim(Visit& visit, const std::vector<int32_t>& taskIDs) {
  for (TaskInfo& task : visit.player.Of<Tasks>().all)
    if (task.status == VQTASKSTATUS_FINISH && std::ranges::count(taskIDs, task.taskID))
      Reward(visit, task, visit.server.tables.taskData[task.taskID]);
}

// Registers all that the server does about tasks.
void AnswerTasks(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    for (const auto [id, task] : server.tables.taskData)
      if (IsThereFromStart(*task))
        player.Of<Tasks>().all.push_back({.taskID = id, .status = FirstStatusOf(*task)});
    if (progress == Progress::Beginner) return;
    // All others don't need the guide for beginners, so this marks its steps as done.
    for (const auto& [id, done] : server.tables.yindaobTrue)
      player.Of<TocUpdateYinDaoData>().infos.push_back({.id = id, .bFlag = true});
  });
  server.AtNewDay([&server](Player& player) {
    BeginAnew(server.tables, player,
              [](const TaskInfo&, const Task& row) { return BeginsAnewEachDay(row); });
  });
  server.AtNewWeek([&server](Player& player) {
    BeginAnew(server.tables, player,
              [](const TaskInfo&, const Task& row) { return BeginsAnewEachWeek(row); });
  });
  server.AtVictory([](Visit& visit, const CombatPoint& point) {
    visit.Count(TaskManner::CombatIDBeat, 1, point.id);
    // Places without a monster have no id.
    visit.Count(TaskManner::KillMonsterNum,
                std::ranges::count_if(point.monsteridArray, [](int32_t id) { return id > 0; }));
  });
  server.AfterAnswers([](Visit& visit) {
    TocUpdateTask push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .tasks = CountLevels(visit)};
    if (!push.tasks.empty()) visit.Push(push);
  });
  server.AtLogin([](Visit& visit) {
    PushTasks(visit);
    visit.Push(visit.player.Of<TocUpdateYinDaoData>());
  });

  server.On(&TosCastleNpcOP::opType, PeopleOp::GiveTask, TakeOn);
  server.On(&TosCastleNpcOP::opType, PeopleOp::EndTask, HandIn);
  server.On(TakeReward);
  server.On(&TosUsePackageItem::configID, repeatCard, RepeatTasks);
  server.On(PayForTask);
  server.On(ReadOn);
  server.On(EndGuideStep);
}
