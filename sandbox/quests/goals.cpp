#include <set>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "player/CharacterData.h"
#include "protocol/bag.h"
#include "rules/quality.h"
#include "rules/taskgoals.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/dungeons/sweeps.h"
#include "sandbox/quests/tasks.h"

using namespace GameServerMessage;

namespace {

using enum TaskManner;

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

// Returns whether an action of the type `done` counts for this task.
bool CountsFor(const Task& task, TaskManner done) {
  if (IsPaidFor(task)) return false;  // only the payment counts for it
  return done == task.manner || std::ranges::count(implied, std::pair(done, task.manner)) > 0;
}

// Adds to the progress of all tasks that ask for the action `done`, and returns those that changed.
// `which` is, for example, the id of a defeated boss. With `isRecord`, only the best value counts.
std::vector<TaskInfo> AdvanceTasks(Visit& visit, TaskManner done, int64_t howMuch, int32_t which,
                                   bool isRecord) {
  const auto advance = [&](TaskInfo& task) {
    const Task* row = visit.server.tables.taskData.Find(task.taskID);
    if (task.status != VQTASKSTATUS_ACTIVE || !row || !CountsFor(*row, done)) return false;
    const TaskGoal goal = GoalOf(*row);
    if (goal.which && goal.which != which) return false;
    const int64_t value = isRecord ? std::max<int64_t>(task.value, howMuch) : task.value + howMuch;
    if (value == task.value) return false;
    task.value = int32_t(std::min<int64_t>(value, goal.howMuch));
    if (task.value == goal.howMuch) task.status = VQTASKSTATUS_FINISH;
    return true;
  };
  std::vector<TaskInfo> changed;
  for (TaskInfo& task : visit.player.Of<Tasks>().all)
    if (advance(task)) changed.push_back(task);
  // These begin when the player claims an old reward. Until then his client doesn't know them.
  for (TaskInfo& task : visit.player.Of<Tasks>().next) advance(task);
  return changed;
}

// Calls count(what, howMuch) for what the player has reached.
void CountPlayer(const Player& player, const auto& count) {
  const ActorProps& props = *player.props;
  const CharMainData& hero = *player.chars.at(0).mainData;
  count(Yueli, props.ActorLevel);
  count(Jingjie, props.JingjieLevel);
  count(Dengji, hero.lv);
  count(TavrinMapID, props.MaxMapID);
  count(PowerReach, props.Power);
  count(XiayiValueReach, props.XiayiValue);
  count(CoinValue, props.Coin);
  count(YueliValue, props.Exp);
  count(YueliValueReach, props.Exp);  // two types of tasks ask for the same number
  count(XiuweiValue, props.JingjieCurrentXiuwei);
  count(ExpValue, hero.exp);
}

// Calls count(what, howMuch, which) for what the player's characters have reached.
void CountHeroes(const CsvManager& tables, const Player& player, const auto& count) {
  int32_t enhanced = 0, inscribed = 0, goodPartners = 0;
  for (const CharTotalData& character : player.chars) {
    for (const EquipInCharData& worn : character.equips) {
      enhanced = std::max(enhanced, worn.strengthLevel);
      inscribed = std::max(inscribed, worn.specialSkillLv);
    }
    const CharMainData& main = *character.mainData;
    if (main.configID == CharacterData::mainCharacter) continue;
    if (tables.characterLocalInfo[main.configID].quality >= Quality::Green) ++goodPartners;
    count(HuobanLevel, main.lv, main.configID);
    count(HuobanJinhuaLv, main.jinhuaLv, main.configID);
  }
  count(OneTimesCuilianLvReach, enhanced);
  count(OneTimesQianmingLvReach, inscribed);
  count(ActivateCompanionQuality, goodPartners);
}

// Returns what the player's unfinished tasks ask for, also those that still wait in tasks.next.
std::set<TaskManner> AwaitedManners(const Visit& visit) {
  const Tasks& tasks = visit.player.Of<Tasks>();
  std::set<TaskManner> awaited;
  for (const auto* list : {&tasks.all, &tasks.next})
    for (const TaskInfo& task : *list)
      if (const Task* row = visit.server.tables.taskData.Find(task.taskID))
        if (task.status == VQTASKSTATUS_ACTIVE) awaited.insert(row->manner);
  return awaited;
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

void Visit::Count(TaskManner what, int64_t howMuch, int32_t which) {
  // Tasks for these two ask for a best result, such as the highest floor. All others ask for a sum.
  const bool isRecord = what == DatiLianxuRightNDays || what == ChallengeServerDataFloorClear;
  TellTasks(*this, AdvanceTasks(*this, what, howMuch, which, isRecord));
  CountDeeds(*this, what, howMuch);
}

// Updates tasks that ask for what the player has reached or owns. Returns those that have changed.
std::vector<TaskInfo> CountReached(Visit& visit) {
  const CsvManager& tables = visit.server.tables;
  const std::set<TaskManner> awaited = AwaitedManners(visit);
  std::vector<TaskInfo> changed;
  const auto count = [&](TaskManner what, int64_t howMuch, int32_t which = 0) {
    if (!awaited.contains(what)) return;  // saves time, since this runs after every request
    std::ranges::move(AdvanceTasks(visit, what, howMuch, which, /*isRecord=*/true),
                      std::back_inserter(changed));
  };
  CountPlayer(visit.player, count);
  CountHeroes(tables, visit.player, count);
  // Defeated bosses and floors of a tower also count if the player got the task later.
  for (const auto [id, map] : tables.mapData)
    if (map->type == MapType::Tavrin && id < visit.player.props->MaxMapID)
      count(CombatIDBeat, 1, map->combatPointBossID);
  for (const auto [id, tower] : tables.challengeData)
    count(ChallengeServerDataFloorClear, HighestFloor(visit.player, id), id);
  for (const auto* bag : {&visit.player.bags->Items, &visit.player.bags->skillBooks})
    for (const PackageItemInfo& stack : *bag) count(CailiaoShouji, stack.count, stack.configID);
  return changed;
}
