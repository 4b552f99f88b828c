#include "features/quests/TaskItemUI.h"

#include "config/calendar.h"
#include "core/TextManager.h"
#include "features/benches/smelting.h"
#include "features/combat/Fights.h"
#include "features/guide/YinDaoManager.h"
#include "features/mainscreen/HomePanel.h"
#include "features/quests/TaskInfoPanel.h"
#include "features/quests/quests.h"
#include "features/quests/tasktexts.h"
#include "rules/quality.h"
#include "ui/MenuBtn.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// How to open the page where the player does a task. `unlock` is the feature that it requires.
struct Way {
  int unlock;
  void (*go)();
};

// Returns how to open the page of such tasks, or nullptr if they have none.
const Way* WayTo(UITransformType place) {
  using enum UITransformType;
  static const std::map<UITransformType, Way> ways = {
      {LianQi, {8, [] { ShowFurnace(Furnace::Smelt); }}},
      {DanRenFuBen, {21, [] { HomePanel::Instance().OnFubenBtnClick(); }}},
      {TiaoZhan, {20, [] { HomePanel::Instance().OnTiaozhanBtnClick(); }}},
      {KuaiSu, {10, [] { Fights::OnSaodangBtnClick(0, /*isSure=*/true); }}},
      {QianDao, {8, [] { MyLauncher::Show("QianDaoPanel"); }}},
      {DaZao, {8, [] { ShowFurnace(Furnace::Forge); }}},
      {CuiLian, {2, [] {}}}};
  const auto way = ways.find(place);
  return way == ways.end() ? nullptr : &way->second;
}

bool IsOfTheDay(TaskType source) {
  return source == TaskType::Dayly || source == TaskType::PanTaoYuanDayTask;
}

// Returns whether the task's button can take the player to where he does the task.
bool HasWayTo(const Task& task) {
  return WayTo(task.uiTransformType) || task.manner == TaskManner::AtkServerMonster;
}

// Starts the fight against the monster of such a task, on the page where fights are shown.
void FightMonsterOf(const Task& task) {
  HideTasks();
  Fights::OnTiaoZhanServerYeWaiMonBtnClick(task.value1);  // value1 is the map with the monster
  MenuBtn::OnCombatBtnClick();
}

void ChooseTabFor(UITransformType place) {
  if (place == UITransformType::KuaiSu) return MenuBtn::OnComBatClick();
  if (place == UITransformType::CuiLian) return MenuBtn::OnCharClick();
  MenuBtn::OnHomeClick();
}

}  // namespace

// Shows a task in a list. `sourceType` is the type of tasks that the list contains.
void TaskItemUI::SetItemData(const Shared<TaskItem>& taskItem, TaskType sourceType) {
  item = taskItem;
  source = sourceType;
  const Task& task = *item->task;
  nameText.SetText(TaskName(task));
  descText.SetText(task.rewardDesc);
  conditionText.SetText(TaskCondition(*item));
  qualityIcon.SetPicture(fmt::format("task-on-card {} {}：{}", task.quality, task.name, task.desc));
  const bool isRecommended = task.taskTag != "0" && !task.taskTag.empty();
  tipsBg.SetActive(isRecommended);
  tipsText.SetText(task.taskTag);
  const bool isClaimed = item->step == VQTASKSTATUS_REWARD;
  hadGetText.SetActive(isClaimed);
  getBtn.SetActive(!isClaimed);
  getBtn.SetText(Caption());
  card.SetPicture(IsClaimable()                 ? "golden-card"
                  : isRecommended && !isClaimed ? "warm-paper-card"
                                                : "paper-card");
  getBtnPaper.SetPicture(IsClaimable() || isRecommended ? "red-button" : "button");
  const float share = item->PanduanWancheng() ? 1 : TaskShare(*item);
  progress.SetActive(share > 0 && share < 1);
  progress.Set(share);
  ShowReward();
}

// Returns whether the player can take the reward here. Some tasks end with a visit to a person on
// the map, who gives it.
bool TaskItemUI::IsClaimable() const {
  return item->step == VQTASKSTATUS_FINISH && item->task->npcID < 1;
}

// Shows the first item that the task brings. Experience looks like a scroll, and what a task of the
// battle pass brings like a spirit.
void TaskItemUI::ShowReward() const {
  const Task& task = *item->task;
  const auto& ids = task.inventoryIDs;
  reward.Clear();
  if (const Inventory* first = ids.empty() ? nullptr : Tables().inventory.Find(ids[0]))
    reward.Show(*first, task.inventoryNums.empty() ? 1 : task.inventoryNums[0]);
  else
    reward.SetItem(task.zhanlingExp > 0 ? "灵气" : "阅历卷轴", Quality::Blue);
}

// Returns the caption of the button: claim the reward, go there, or unfinished.
std::string TaskItemUI::Caption() const {
  const Task& task = *item->task;
  if (IsClaimable()) return TextManager::SetQualityColor("领取", Quality::White);
  // Daily tasks open the page where they are done. The others only lead to people and their fights.
  const bool isFightOrVisit =
      task.manner == TaskManner::AtkServerMonster || task.manner == TaskManner::TalkNPC;
  const bool canGoThere = IsOfTheDay(source) ? HasWayTo(task) : isFightOrVisit;
  const bool isFinished = item->step == VQTASKSTATUS_FINISH;
  return TextManager::SetQualityColor(isFinished || canGoThere ? "前往" : "未完成", Quality::White);
}

// Returns why the task's button can't do anything now, or an empty text.
std::string TaskItemUI::WhyNothing() const {
  if (!item) return "";
  if (item->step != VQTASKSTATUS_ACTIVE)
    return item->PanduanWancheng() ? "" : "任务未完成，无法领取";
  const bool leadsOn = IsOfTheDay(source) ? HasWayTo(*item->task) : item->task->npcID > 0;
  return leadsOn ? "" : "条件未达成，无法领取";
}

// Leads the player to where he does the task: for tasks of the day to a page or a fight, for others
// to a person on the map. If he has finished the task, claims the reward, or leads him to the
// person who gives it.
void TaskItemUI::OnGetBtnClick() {
  const Task& task = *item->task;
  const bool isUnfinished = item->step == VQTASKSTATUS_ACTIVE;
  if (isUnfinished && IsOfTheDay(source)) return OnUnFinishedClick();
  if (isUnfinished || task.npcID > 0)
    GoToTaskNpc(task);
  else
    Model().CTosOpTask(item->taskId, VQTASKOPTYPE_REWARD).ShowMask();
}

// Leads the player to where he does a task of the day. If there is no place, the button is off.
void TaskItemUI::OnUnFinishedClick() {
  const Task& task = *item->task;
  const Way* toPage = WayTo(task.uiTransformType);
  if (!toPage) return FightMonsterOf(task);                  // the task is to beat a monster
  if (!YinDaoManager::CheckBtnOpen(toPage->unlock)) return;  // the page is still locked
  HideTasks();
  ChooseTabFor(task.uiTransformType);
  toPage->go();
}

void TaskItemUI::OnInfoBtnClick() {
  TaskInfoPanel::Instance().Show(item);
}
