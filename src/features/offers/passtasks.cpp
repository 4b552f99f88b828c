#include "config/calendar.h"
#include "config/taskrows.h"
#include "features/offers/offers.h"
#include "features/quests/TaskItemUI.h"
#include "player/state/Find.h"
#include "rules/pass.h"
#include "ui/BaseUI.h"
#include "ui/MyLauncher.h"
#include "ui/RedDotRegister.h"
#include "ui/Rows.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The daily and weekly tasks that give spirit points for the battle pass.
class ZhanLingTaskPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Tasks}); }
  void OnShow(Any param1, Any param2, Args args) override {
    tabs.Choose(0);
    BaseUI::OnShow(param1, param2, args);
  }
  void OnUpdateShow(Any, Args) override {
    const TaskType type = tabs.Chosen() == 0 ? TaskType::PiXiuDayTask : TaskType::PiXiuWeekTask;
    std::vector<Shared<TaskItem>> tasks;  // first those whose reward can be claimed
    for (const int step : {VQTASKSTATUS_FINISH, VQTASKSTATUS_ACTIVE, VQTASKSTATUS_REWARD})
      for (const auto& [id, item] : Player().taskItemDic)
        if (item->task->type == type && item->step == step) tasks.push_back(item);
    rows.Fill(tasks, [type](TaskItemUI& row, const Shared<TaskItem>& item) {
      row.SetItemData(item, type);
    });
  }
  void OnTab() { BaseUI::UpdateShow(); }

  Choice tabs{this, {{"#dayBtn", "每日"}, {"#weekBtn", "每周"}}, &ZhanLingTaskPanel::OnTab};
  Rows<TaskItemUI> rows{this, "list"};
};

// Returns whether a finished task could still raise the level of the battle pass.
bool HasTaskToClaim() {
  const ZhanLingData* season = Tables().zhanlingData.Find(Player().zhanLingId);
  if (!season || Player().zhanLingLv >= Pass::lastLevel) return false;
  const auto isDone = [](int id) {
    const auto task = Find(Player().taskItemDic, id);
    return task && task->step == VQTASKSTATUS_FINISH;
  };
  return std::ranges::any_of(season->taskIDs01, isDone) ||
         std::ranges::any_of(season->taskIDs02, isDone);
}

}  // namespace

void RegisterPassTasks() {
  RedDotRegister::Add(2, HasTaskToClaim);
  MyLauncher::Add<ZhanLingTaskPanel>("ZhanLingTaskPanel", "古卷任务");
}
