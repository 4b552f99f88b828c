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

// Some tasks are offered by somebody on the map. All others are active from the beginning.
CmdTaskStatus FirstStatusOf(const Task& task) {
  const bool isOffered = task.recNpcID != 0 && task.recDiaLog != 0;
  return isOffered ? VQTASKSTATUS_UNACTIVE : VQTASKSTATUS_ACTIVE;
}

const Task& FirstOfChain(const CsvManager& tables, const Task& task) {
  const Task* before = tables.taskData.Find(task.lastTaskID);
  return before ? FirstOfChain(tables, *before) : task;
}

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
    visit.LevelUpAndPush(hero);
  }
  if (row.zhanlingExp) AddPassSpirit(visit, row.zhanlingExp);
  visit.Give(ToItems(Counted(row.inventoryIDs, row.inventoryNums)));
}

// The player has claimed the reward for the last task of a chain. If he did so only after a new day
// or week had begun, the chain's first task waits in Tasks::next. Now it replaces the last one.
void RestartChainIfDue(Visit& visit, TaskInfo& last, const Task& lastRow) {
  std::vector<TaskInfo>& waiting = visit.player.Of<Tasks>().next;
  const int32_t firstOfChain = FirstOfChain(visit.server.tables, lastRow).id;
  const auto first = std::ranges::find(waiting, firstOfChain, &TaskInfo::taskID);
  if (first == waiting.end()) return;
  last = *first;
  waiting.erase(first);
  TellTasks(visit, {last});
}

// Rewards a finished task. In the player's list, the next task of its chain takes its place. The
// last task of a chain stays there, marked as rewarded, until the chain begins anew.
void Reward(Visit& visit, TaskInfo& task, const Task& row) {
  task.status = VQTASKSTATUS_REWARD;
  TellTasks(visit, {task});
  PayReward(visit, row);
  const Task* next = visit.server.tables.taskData.Find(row.nextTaskID);
  if (!next) return RestartChainIfDue(visit, task, row);
  if (next->type == TaskType::Jingjie) return;  // his list always has all tasks for realms
  task = {.taskID = next->id,
          .value = GoesOnCounting(row, *next) ? task.value : 0,
          .status = FirstStatusOf(*next)};
  TellTasks(visit, {task});
}

// Adds daily tasks and tasks for realms that didn't exist yet when the player was created.
void AddNewTasks(const CsvManager& tables, std::vector<TaskInfo>& known) {
  for (const auto [id, task] : tables.taskData)
    if ((task->type == TaskType::Jingjie || task->type == TaskType::Dayly) &&
        !std::ranges::count(known, id, &TaskInfo::taskID))
      known.push_back({.taskID = id, .status = FirstStatusOf(*task)});
}

// Removes the tasks of past festivals. Rewards that the player hasn't claimed come by mail.
void RemovePastFestivals(Visit& visit, std::vector<TaskInfo>& known) {
  std::vector<ItemInfo> unclaimed;
  std::erase_if(known, [&](const TaskInfo& task) {
    const Task* row = visit.server.tables.taskData.Find(task.taskID);
    const bool isPast = row && row->type == TaskType::Activity && !visit.server.IsOn(row->value4);
    if (isPast && task.status == VQTASKSTATUS_FINISH)
      for (const ItemInfo& item : ToItems(Counted(row->inventoryIDs, row->inventoryNums)))
        AddUp(unclaimed, item);
    return isPast;
  });
  if (!unclaimed.empty())
    SendMail(visit, "节日之礼", "佳节已过，道友尚有奖励未领，现随信奉上。", std::move(unclaimed));
}

// Adds the first task of each chain for a present festival, if the player hasn't begun the chain.
void AddFestivalTasks(const GameServer& server, std::vector<TaskInfo>& known) {
  const auto& tasks = server.tables.taskData;
  const auto chainOf = [&](const TaskInfo& task) {
    const Task* row = tasks.Find(task.taskID);
    return row ? row->taskItemid : 0;  // all tasks of a chain have the same taskItemid
  };
  for (const auto [id, task] : tasks) {
    const bool isPresent = task->type == TaskType::Activity && server.IsOn(task->value4);
    const bool isFirst = task->lastTaskID == 0;
    if (isPresent && isFirst && !std::ranges::count(known, task->taskItemid, chainOf))
      known.push_back({.taskID = id, .status = FirstStatusOf(*task)});
  }
}

bool BeginsAnewEachWeek(const Task& task) {
  using enum TaskType;
  return task.type == LuckyWeek || task.type == LuckyWeekPaoHuan || task.type == PiXiuWeekTask;
}

// A chain of tasks is due to begin anew, but the player hasn't claimed the reward for `task`. Its
// first task waits until he does. In three cases, the chain begins anew only the next day or week.
void BeginOnceClaimed(std::vector<TaskInfo>& waiting, const TaskInfo& first, const TaskInfo& task,
                      const Task& row) {
  const bool hasNext = row.nextTaskID != 0;  // after the reward, he goes on with the next task
  const bool isOfGarden = row.type == TaskType::PanTaoYuanDayTask;  // he asks for those himself
  // A talk, for which nothing is counted, ends only when he claims the reward: it is today's.
  const bool isTalk = task.value < 1;
  if (!hasNext && !isOfGarden && !isTalk) waiting.push_back(first);
}

// Begins the chain of this task anew: its first task takes the place of this one. But if the player
// can still claim the reward for this one, he keeps it, and the chain begins anew after that.
void BeginAnew(const CsvManager& tables, Player& player, TaskInfo& task) {
  const Task& row = tables.taskData[task.taskID];
  const Task& first = FirstOfChain(tables, row);
  const TaskInfo fresh{.taskID = first.id, .status = FirstStatusOf(first)};
  std::vector<TaskInfo>& waiting = player.Of<Tasks>().next;
  // If he hasn't claimed a reward for days, the first task waits already. It mustn't wait twice.
  std::erase_if(waiting, [&](const TaskInfo& each) { return each.taskID == first.id; });
  if (task.status == VQTASKSTATUS_FINISH)  // the reward isn't claimed yet
    BeginOnceClaimed(waiting, fresh, task, row);
  else
    task = fresh;
}

void BeginAllAnew(const CsvManager& tables, Player& player, bool (*isMeant)(const Task&)) {
  for (TaskInfo& task : player.Of<Tasks>().all)
    if (const Task* row = tables.taskData.Find(task.taskID); row && isMeant(*row))
      BeginAnew(tables, player, task);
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
  task.status = row.manner == TaskManner::TalkNPC ? VQTASKSTATUS_FINISH : VQTASKSTATUS_ACTIVE;
  TellTasks(visit, {task});
}

// The player reports a finished task to somebody on the map, who takes the items collected for it.
void HandIn(Visit& visit, const TosCastleNpcOP& ask, TocCastleNpcOP&) {
  TaskInfo& task = TaskOf(visit, ask, VQTASKSTATUS_FINISH);
  const Task& row = visit.server.tables.taskData[task.taskID];
  if (row.manner == TaskManner::CailiaoShouji) visit.Take(/*id=*/row.value1, /*count=*/row.value2);
  Reward(visit, task, row);
  constexpr int32_t famePerTask = 10;
  visit.Gain(VQPROPTYPE_MINGSHENGVALUE, famePerTask);
}

constexpr int32_t repeatCard = 526;

// Uses a card that starts today's rewarded tasks again.
void RepeatTasks(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  std::vector<TaskInfo> begun;
  for (TaskInfo& task : visit.player.Of<Tasks>().all) {
    const Task* row = visit.server.tables.taskData.Find(task.taskID);
    if (!row || task.status != VQTASKSTATUS_REWARD || !CanBeDoneTwice(*row)) continue;
    BeginAnew(visit.server.tables, visit.player, task);
    begun.push_back(task);
  }
  if (begun.empty()) throw Refusal{RET_TASK_UNFINISH};
  visit.Take(repeatCard);
  TellTasks(visit, begun);
}

void TakeReward(Visit& visit, const TosOpTask& ask, TocOpTask& reply) {
  Player& player = visit.player;
  TaskInfo& task = Find(player.Of<Tasks>().all, &TaskInfo::taskID, ask.taskid, RET_TASK_CANNOTFIND);
  const Task* row = visit.server.tables.taskData.Find(ask.taskid);
  if (!row || task.status != VQTASKSTATUS_FINISH) throw Refusal{RET_TASK_UNFINISH};
  Reward(visit, task, *row);
  reply.items = PeachesFor(*row, player);  // those of the peach garden also bring peaches
  visit.Give(reply.items);
}

void PayPrice(Visit& visit, const Task& row) {
  const int32_t price = row.value1;
  if (row.manner == TaskManner::CoinValue) return visit.Pay(VQPROPTYPE_MONEY, price);
  if (row.manner == TaskManner::YueliValue) return visit.Pay(VQPROPTYPE_EXP, price);
  if (row.manner == TaskManner::XiuweiValue) return visit.Pay(VQPROPTYPE_XIUWEI, price);
  // The price of all others (ExpValue) is experience of the main character.
  visit.PayExp(price, RET_OTHER5_NOTENOUGHSOURCETOFINISHTASK);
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
  PayPrice(visit, row);
  task.status = VQTASKSTATUS_FINISH;
  TellTasks(visit, {task});
}

// `DramaId` is the next chapter of the story. After the last one, it is a number without a chapter.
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
  FindOrAdd(done, &GameServerMessage::YinDaoData::id, ask.id).bFlag = true;
}

// Returns whether each new player has this task: the first of a chain, or any task for a realm.
bool IsThereFromStart(const Task& task) {
  const bool beginsByItself = !IsTakenOn(task) && task.type != TaskType::Activity;
  return task.type == TaskType::Jingjie || (task.lastTaskID == 0 && beginsByItself);
}

void RefreshTasks(Visit& visit) {
  std::vector<TaskInfo>& known = visit.player.Of<Tasks>().all;
  AddNewTasks(visit.server.tables, known);
  RemovePastFestivals(visit, known);
  AddFestivalTasks(visit.server, known);
  CountReached(visit);
  TellTasks(visit, known);
}

void StartTasks(const CsvManager& tables, Player& player, Progress progress) {
  for (const auto [id, task] : tables.taskData)
    if (IsThereFromStart(*task))
      player.Of<Tasks>().all.push_back({.taskID = id, .status = FirstStatusOf(*task)});
  if (progress == Progress::Beginner) return;
  // All others don't need the guide for beginners, so this marks its steps as done.
  for (const auto& [id, done] : tables.yindaobTrue)
    player.Of<TocUpdateYinDaoData>().infos.push_back({.id = id, .bFlag = true});
}

}  // namespace

void TellTasks(Visit& visit, std::vector<TaskInfo> changed) {
  if (changed.empty()) return;
  visit.Push(TocUpdateTask{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .tasks = std::move(changed)});
}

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

void AnswerTasks(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart(
      [&tables](Player& player, Progress progress) { StartTasks(tables, player, progress); });
  server.AtNewDay([&tables](Player& player) { BeginAllAnew(tables, player, BeginsAnewEachDay); });
  server.AtNewWeek([&tables](Player& player) { BeginAllAnew(tables, player, BeginsAnewEachWeek); });
  server.AtVictory([](Visit& visit, const CombatPoint& fight) {
    visit.Count(TaskManner::CombatIDBeat, 1, fight.id);
    const auto isMonster = [](int32_t id) { return id > 0; };  // 0 stands for an empty place
    visit.Count(TaskManner::KillMonsterNum, std::ranges::count_if(fight.monsteridArray, isMonster));
  });
  // Any request can change what the player owns, and some tasks ask for that.
  server.AfterAnswers([](Visit& visit) { TellTasks(visit, CountReached(visit)); });
  server.AtLogin([](Visit& visit) {
    RefreshTasks(visit);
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
