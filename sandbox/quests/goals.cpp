#include <algorithm>
#include <set>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "protocol/bag.h"
#include "rules/taskgoals.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/dungeons/sweeps.h"
#include "sandbox/quests/tasks.h"

using namespace GameServerMessage;

namespace {

using enum TaskManner;

// Returns whether a task asks for a best result, such as the highest floor. Other tasks add up what
// the player has done.
bool IsRecord(TaskManner manner) {
  return manner == DatiLianxuRightNDays || manner == ChallengeServerDataFloorClear;
}

// Actions that count for the first type of task also count for the second type.
constexpr std::pair<TaskManner, TaskManner> implied[] = {
    {Ronglian, RonglianLeijiTimes},
    {Dazao, LeijiDazaoTimes},
    {Fuben, LeiJiTanSuoDanRenFuben},
    {TiaozhanSelfBossTimes, LeiJiTiaozhanSelfBossTimes},
    {ZuDuiFuebnXTimes, LeiJiTanSuoZuDuiFuben},
    {ZuDuiFuebnXTimes, TongGuanZuDuiFuBenTimes},
    {MoShenHuoDongTimes, LeiJiMoShenHuoDongTimes},
    {KillMonsterNum, KillMonsterNumContainSaoDang},
};

bool BringsOn(TaskManner done, const Task& task) {
  // For some tasks, the player must pay something, such as coins. Nothing else that he does counts
  // toward these tasks.
  if (IsPaidFor(task)) return false;
  return done == task.manner || std::ranges::count(implied, std::pair(done, task.manner)) > 0;
}

}  // namespace

bool IsPaidFor(const Task& task) {
  return task.type != TaskType::Achieve &&
         (task.manner == XiuweiValue || task.manner == YueliValue || task.manner == CoinValue ||
          task.manner == ExpValue);
}

bool GoesOnCounting(const Task& task, const Task& next) {
  return task.type == TaskType::Achieve && next.manner == task.manner && GoalOf(next).which == 0;
}

// Adds to the progress of all tasks that ask for the action `done`, and returns those that have
// changed. `which` is, for example, the id of the boss that the player has defeated. If `isRecord`
// is true, his best value counts instead of the sum.
static std::vector<TaskInfo> BringOn(Visit& visit, TaskManner done, int64_t howMuch, int32_t which,
                                     bool isRecord) {
  const auto goesOn = [&](TaskInfo& task) {
    const Task* row = visit.server.tables.taskData.Find(task.taskID);
    if (task.status != VQTASKSTATUS_ACTIVE || !row || !BringsOn(done, *row)) return false;
    const TaskGoal goal = GoalOf(*row);
    if (goal.which && goal.which != which) return false;
    const int64_t value = isRecord ? std::max<int64_t>(task.value, howMuch) : task.value + howMuch;
    if (value == task.value) return false;
    task.value = int32_t(std::min<int64_t>(value, goal.howMuch));
    if (task.value == goal.howMuch) task.status = VQTASKSTATUS_FINISH;
    return true;
  };
  Tasks& tasks = visit.player.Of<Tasks>();
  std::ranges::for_each(tasks.next, goesOn);
  std::vector<TaskInfo> changed;
  std::ranges::copy_if(tasks.all, std::back_inserter(changed), goesOn);
  return changed;
}

void Visit::Count(TaskManner what, int64_t howMuch, int32_t which) {
  TocUpdateTask push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                     .tasks = BringOn(*this, what, howMuch, which, IsRecord(what))};
  if (!push.tasks.empty()) Push(push);
  CountDeeds(*this, what, howMuch);
}

std::vector<TaskInfo> CountLevels(Visit& visit) {
  // This runs after every request, so it only computes values that a task needs.
  std::set<TaskManner> awaited;
  const Tasks& tasks = visit.player.Of<Tasks>();
  for (const auto* list : {&tasks.all, &tasks.next})
    for (const TaskInfo& task : *list)
      if (const Task* row = visit.server.tables.taskData.Find(task.taskID);
          row && task.status == VQTASKSTATUS_ACTIVE)
        awaited.insert(row->manner);
  std::vector<TaskInfo> changed;
  const auto count = [&](TaskManner what, int64_t howMuch, int32_t which = 0) {
    if (!awaited.contains(what)) return;
    std::ranges::move(BringOn(visit, what, howMuch, which, true), std::back_inserter(changed));
  };
  const ActorProps& props = *visit.player.props;
  const CharMainData& hero = *visit.player.chars.at(0).mainData;
  for (const auto& [what, howMuch] : {std::pair<TaskManner, int64_t>{Yueli, props.ActorLevel},
                                      {Jingjie, props.JingjieLevel},
                                      {Dengji, hero.lv},
                                      {TavrinMapID, props.MaxMapID},
                                      {PowerReach, props.Power},
                                      {XiayiValueReach, props.XiayiValue},
                                      {CoinValue, props.Coin},
                                      {YueliValue, props.Exp},
                                      {YueliValueReach, props.Exp},
                                      {XiuweiValue, props.JingjieCurrentXiuwei},
                                      {ExpValue, hero.exp}})
    count(what, howMuch);
  // Tasks can ask for a defeated boss or for a floor of a tower. It also counts if the player
  // achieved this before he got the task.
  for (const auto [id, map] : visit.server.tables.mapData)
    if (map->type == MapType::Tavrin && id < props.MaxMapID)
      count(CombatIDBeat, 1, map->combatPointBossID);
  for (const auto [id, tower] : visit.server.tables.challengeData)
    count(ChallengeServerDataFloorClear, HighestFloor(visit.player, id), id);

  constexpr int32_t excellent = 3;
  int32_t enhanced = 0, inscribed = 0, friends = 0;
  for (const CharTotalData& character : visit.player.chars) {
    const CharMainData& main = *character.mainData;
    for (const EquipInCharData& worn : character.equips) {
      enhanced = std::max(enhanced, worn.strengthLevel);
      inscribed = std::max(inscribed, worn.specialSkillLv);
    }
    if (main.id == hero.id) continue;
    friends += visit.server.tables.characterLocalInfo[main.configID].quality >= excellent;
    count(HuobanLevel, main.lv, main.configID);
    count(HuobanJinhuaLv, main.jinhuaLv, main.configID);
  }
  count(OneTimesCuilianLvReach, enhanced);
  count(OneTimesQianmingLvReach, inscribed);
  count(ActivateCompanionQuality, friends);
  for (const auto* bag : {&visit.player.bags->Items, &visit.player.bags->skillBooks})
    for (const PackageItemInfo& stack : *bag) count(CailiaoShouji, stack.count, stack.configID);
  return changed;
}
