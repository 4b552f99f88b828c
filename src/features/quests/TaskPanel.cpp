#include "features/quests/TaskItemUI.h"
#include "features/quests/quests.h"
#include "player/state/Find.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The page of the player's tasks, with tabs for daily tasks, achievements and encounters.
class TaskPanel final : public SinglePanel<TaskPanel> {
 public:
  void Show() override;
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Tasks}); }
  void OnTab();

  enum Tab { Daily, Achievements, Encounters };
  static std::vector<Shared<TaskItem>> TasksOf(int tab);

  Choice tabs{
      this, {{"dayBtn", "日常"}, {"chengjiuBtn", "成就"}, {"qiyuBtn", "奇遇"}}, &TaskPanel::OnTab};
  std::array<Image, 3> dots{
      {{this, "dayBtn/TipsIcon"}, {this, "chengjiuBtn/TipsIcon"}, {this, "qiyuBtn/TipsIcon"}}};
  Group view{this, "list"};
  Rows<TaskItemUI> rows{this, "list"};
  Label noneText{this, "noneText"};
};

// Returns the daily tasks: first those with a reward to claim, and last those already rewarded.
std::vector<Shared<TaskItem>> DailyTasks() {
  std::vector<Shared<TaskItem>> tasks;
  for (const int step : {VQTASKSTATUS_FINISH, VQTASKSTATUS_ACTIVE, VQTASKSTATUS_REWARD})
    for (const auto& entry : Tables().taskItemList) {
      const auto item = Find(Player().taskItemDic, entry->id);
      if (item && item->task->type == TaskType::Dayly && item->step == step) tasks.push_back(item);
    }
  return tasks;
}

// Returns the player's tasks of these types, which follow one another in TaskType.
std::vector<Shared<TaskItem>> TasksBetween(TaskType first, TaskType last) {
  std::vector<Shared<TaskItem>> tasks;
  for (const auto& [id, item] : Player().taskItemDic) {
    const TaskType type = item->task->type;
    const bool hasBegun = item->step != VQTASKSTATUS_UNACTIVE;
    if (hasBegun && first <= type && type <= last) tasks.push_back(item);
  }
  std::ranges::stable_sort(tasks, [](const auto& a, const auto& b) { return *a < *b; });
  return tasks;
}

std::vector<Shared<TaskItem>> TaskPanel::TasksOf(int tab) {
  if (tab == Daily) return DailyTasks();
  if (tab == Achievements) return TasksBetween(TaskType::Achieve, TaskType::Achieve);
  return TasksBetween(TaskType::LuckyDayly, TaskType::PanTaoYuanOverTask);
}

void TaskPanel::Show() {
  tabs.Choose(Daily);
  SinglePanel::Show();
  view.ScrollToTop();
}

void TaskPanel::OnTab() {
  UpdateShow();
  view.ScrollToTop();
}

// Lists the tasks of the chosen tab. A dot marks each tab that has a finished task.
void TaskPanel::UpdateShow() {
  const int tab = tabs.Chosen();
  const auto tasks = TasksOf(tab);
  rows.Fill(tasks, [](auto& row, const auto& item) { row.SetItemData(item, item->task->type); });
  const auto isDone = [](const auto& item) { return item->step == VQTASKSTATUS_FINISH; };
  for (int i = 0; i < std::ssize(dots); ++i)
    dots[size_t(i)].SetActive(std::ranges::any_of(TasksOf(i), isDone));
  noneText.SetActive(tasks.empty());
  noneText.SetText(tab == Encounters ? "奇遇要去历练的“探索”里寻，镇上的人正等着道友"
                                     : "暂无此类任务");
}

}  // namespace

void HideTasks() {
  if (TaskPanel::_instance) TaskPanel::_instance->Hide();
}

void RegisterTasks() {
  MyLauncher::Add<TaskPanel>("TaskPanel", "任务");
}
