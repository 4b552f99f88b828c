// The panel with the sect's tasks that the player has accepted or can accept.

#include "config/menpai.h"
#include "config/taskrows.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/quests/TaskItemUI.h"
#include "features/quests/tasktexts.h"
#include "features/sect/sect.h"
#include "player/records/MenPaiInfo.h"
#include "protocol/sect.h"
#include "rules/sects.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns whether the task belongs to the player's examination for an office.
bool IsOfExamination(int task) {
  const MenpaiJobData* post = Tables().menpaiJobData.Find(Player().menpaiJobchanggeID);
  return post && std::ranges::count(post->taskIDs, task) > 0;
}

// Returns the player's accepted tasks from the sect's board. Examinations have their own page.
std::vector<Shared<TaskItem>> OwnSectTasks() {
  std::vector<Shared<TaskItem>> tasks;
  for (const auto& [id, item] : Player().taskItemDic) {
    const Task& task = *item->task;
    const bool isFromBoard = task.type == TaskType::MenpaiFabu, isAccepted = item->step >= 1;
    if (isFromBoard && isAccepted && !IsOfExamination(task.taskItemid)) tasks.push_back(item);
  }
  return tasks;
}

// The panel with the sect's tasks that the player has accepted.
class MenpanFinalTaskPanel final : public SinglePanel<MenpanFinalTaskPanel> {
 public:
  void UpdateShow() override {
    const auto tasks = OwnSectTasks();
    list.Fill(tasks, [](TaskItemUI& row, const Shared<TaskItem>& item) {
      row.SetItemData(item, item->task->type);
    });
    noneText.SetActive(tasks.empty());
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Tasks, VQPROPTYPE_MENPAIJOBCHANGEID}); }

  Rows<TaskItemUI> list{this, "list"};
  Label noneText{this, "noneText"};
  Button boardBtn{this, "boardBtn", [] { MyLauncher::Show("MenpaiTaskPanel"); }, "门派榜文"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

// A row for a task of the sect. Here the player accepts the task, and later collects the reward.
class MenpaiTaskItemUI final : public Component {
 public:
  void SetItemData(const Shared<TaskItem>& item);
  void SetData(const Shared<::MenPaiTaskInfo>& info);

 private:
  void OnSecond() override {
    if (menpaiTaskInfo) SetData(menpaiTaskInfo);  // updates the time that is left
  }
  void ShowWithButton(const Task& task, const char* caption, const char* whyNoButton);
  void OnBtnClick();

  Image icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label leftText{this, "leftText"};
  Label descText{this, "descText"};
  Label hadGetText{this, "hadGetText"};
  Button getBtn{this, "getBtn", &MenpaiTaskItemUI::OnBtnClick, "接收", [this] {
                  const bool isDue = !taskItem || taskItem->PanduanWancheng();
                  return isDue ? "" : "条件未达成，无法领取";
                }};

  Shared<TaskItem> taskItem;  // only one of these two is set
  Shared<::MenPaiTaskInfo> menpaiTaskInfo;
};

// Shows the task with a button. If `whyNoButton` isn't empty, shows this text in its place.
void MenpaiTaskItemUI::ShowWithButton(const Task& task, const char* caption,
                                      const char* whyNoButton) {
  icon.SetPicture(fmt::format("task {} {}：{}", task.quality, task.name, task.desc));
  nameText.SetText(task.desc);
  descText.SetText(task.rewardDesc);
  getBtn.SetText(caption);
  hadGetText.SetText(whyNoButton);
  getBtn.SetActive(*whyNoButton == '\0');
}

// Shows a task that the player has accepted.
void MenpaiTaskItemUI::SetItemData(const Shared<TaskItem>& item) {
  taskItem = item;
  menpaiTaskInfo = nullptr;  // it isn't a task on the board
  const bool isRewarded = item->step == VQTASKSTATUS_REWARD;
  ShowWithButton(*item->task, "领奖", /*whyNoButton=*/isRewarded ? "已完成" : "");
  const bool isGoalReached = item->PanduanWancheng();
  leftText.SetText(isGoalReached ? TextManager::SetColor("（已完成）", ColorMySelf::Green)
                                 : "（" + TextManager::SetRedColor(TaskProgress(*item)) + "）");
}

// Shows a task on the sect's board, which the player can accept.
void MenpaiTaskItemUI::SetData(const Shared<::MenPaiTaskInfo>& info) {
  menpaiTaskInfo = info;
  taskItem = nullptr;  // it isn't one of the player's own tasks
  const bool isTaken = Player().taskItemDic.contains(info->taskID);
  const Task& task = Tables().taskData[info->taskID];
  ShowWithButton(task, "接收", /*whyNoButton=*/isTaken ? "已接受" : "");
  const int left = std::max(info->endTime - Main::_instance->GetGameServerTime(), 0);
  leftText.SetText(TextManager::SetRedColor(
      fmt::format("（剩余{}个，{}小时{}分后消失）", info->count, left / 3600, left / 60 % 60)));
}

void MenpaiTaskItemUI::OnBtnClick() {
  if (menpaiTaskInfo) return void(Model().CTosReceiveMenPaiTask(menpaiTaskInfo->taskID).ShowMask());
  if (taskItem) Model().CTosOpTask(taskItem->taskId, VQTASKOPTYPE_REWARD).ShowMask();
}

// The board with the sect's tasks. Those that the player can still accept come first.
class MenpaiTaskPanel final : public SinglePanel<MenpaiTaskPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Tasks, PlayerChange::Sect, VQPROPTYPE_MENPAIJOBCHANGEID});
  }

  Rows<MenpaiTaskItemUI> parentFubu{this, "stand/board/published"};
  Label myTaskText{this, "stand/board/myTaskText"};
  Rows<MenpaiTaskItemUI> parentMyMenpaiTask{this, "stand/board/mine"};
  Button fabuBtn{this, "fabuBtn", [] { MessageManger::Show("正在开发中！"); }, "发布任务"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

// Lists the player's own tasks and those on the sect's board. Examinations have their own page.
void MenpaiTaskPanel::UpdateShow() {
  const auto mine = OwnSectTasks();
  parentMyMenpaiTask.Fill(mine, &MenpaiTaskItemUI::SetItemData);
  fabuBtn.SetReady(false);  // members can't publish tasks yet
  myTaskText.SetText("我的任务：{}/{}", mine.size(), tasksFromBoard);  // his tasks / the limit
  std::vector<Shared<::MenPaiTaskInfo>> published;
  for (const auto& [id, info] : Player().menpaiInfo->taskDic)
    if (!IsOfExamination(id)) published.push_back(info);
  parentFubu.Fill(published, &MenpaiTaskItemUI::SetData);
}

}  // namespace

// Nothing is left to do, because the accepted task has already arrived in another message.
void LogicModel::STocReceiveMenPaiTask(const TocReceiveMenPaiTask& /*reply*/) {}

void RegisterSectTasks() {
  MyLauncher::Add<MenpanFinalTaskPanel>("NewMenpanFinalTaskPanel", "门派任务")
      .Alias("MenpanFinalTaskPanel");
  MyLauncher::Add<MenpaiTaskPanel>("MenpaiTaskPanel", "门派榜文");
}
