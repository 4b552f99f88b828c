#include "features/quests/TaskInfoPanel.h"

#include "features/quests/tasktexts.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns whether a task ends with a visit to a person on the map. All Lucky types do.
bool IsEncounter(const Task& task) {
  return task.npcID > 0 ||
         (task.type >= TaskType::LuckyDayly && task.type <= TaskType::LuckyWeekPaoHuan);
}

}  // namespace

void TaskInfoPanel::OnCreate() {
  UpdateOn({PlayerChange::Tasks});
}

void TaskInfoPanel::Show(const Shared<TaskItem>& taskItem) {
  item = taskItem;
  Show();
}

// Shows the details of a task. In the table, a desc02 of "0" stands for no text.
void TaskInfoPanel::UpdateShow() {
  if (!item) return Hide();
  // A chain of tasks has one record, which the server replaces after a reconnect. If it is for the
  // chain's next task by now, the page keeps the old record and still shows the chosen task.
  const auto latest = Find(Player().taskItemDic, /*chain=*/item->id);
  const bool isSameTask = latest && latest->taskId == item->taskId;
  if (isSameTask) item = latest;
  const Task& task = *item->task;
  Text_titleName.SetText(ToolManager::TaskTypeStr(task.type));
  Text_nameText.SetText(TaskName(task));
  Text_descText.SetText(TaskCondition(*item, /*isInDetails=*/true));
  Text_desc02Text.SetText(task.desc02 == "0" ? "" : "详情：" + task.desc02);
  Text_rewardText.SetText(task.rewardDesc);
  const char* nextStep = IsEncounter(task) ? "前往" : "领取奖励";
  Button_rewardBtn.SetText(item->step == VQTASKSTATUS_REWARD ? "奖励已领取" : nextStep);
}

std::string TaskInfoPanel::WhyNoReward() const {
  if (!item) return "";
  if (item->step == VQTASKSTATUS_REWARD) return "奖励已领取";
  return IsEncounter(*item->task) || item->step == VQTASKSTATUS_FINISH ? "" : "任务尚未完成";
}

void TaskInfoPanel::OnButton_rewardBtnClick() {
  if (!item) return;
  if (IsEncounter(*item->task)) return OnButton_GoToBtnClick();
  Model().CTosOpTask(item->taskId, VQTASKOPTYPE_REWARD).ShowMask();
  Hide();
}

void TaskInfoPanel::OnButton_GoToBtnClick() {
  if (item && item->task->npcID > 0 && GoToTaskNpc(*item->task)) Hide();
}
