#include "features/quests/TaskInfoPanel.h"

#include "features/quests/tasktexts.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns whether the player must visit a person on the world map to finish the task. Tasks of the
// Lucky types always require this.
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
  // After a reconnect `item` is outdated, because the server has sent new records of all tasks.
  const auto current = Find(Player().taskItemDic, item->id);
  if (current && current->taskId == item->taskId) item = current;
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
  if (!item) return;
  if (item->task->npcID < 1) return;
  if (GoToTaskNpc(*item->task)) Hide();
}
