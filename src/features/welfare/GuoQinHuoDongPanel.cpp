#include "config/taskrows.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "features/quests/TaskItemUI.h"
#include "features/welfare/welfare.h"
#include "protocol/task.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The tasks of a holiday, and how long it lasts.
class GuoQinHuoDongPanel final : public OlderPanel<GuoQinHuoDongPanel> {
 public:
  void UpdateShow() override {
    std::vector<Shared<TaskItem>> tasks;
    for (const int step : {VQTASKSTATUS_FINISH, VQTASKSTATUS_ACTIVE, VQTASKSTATUS_REWARD})
      for (const auto& [id, item] : Player().taskItemDic)
        if (item->task->type == TaskType::Activity && item->step == step) tasks.push_back(item);
    rows.Fill(tasks, [](TaskItemUI& row, const Shared<TaskItem>& item) {
      row.SetItemData(item, item->task->type);
    });
    text.SetText(CalendarText());
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Tasks}); }

  static std::string CalendarText() {
    constexpr int holidayTasks = 105;
    const HuoDongData* row = Tables().huodongdata.Find(holidayTasks);
    if (!row || !Main::_instance) return "";
    const auto date = [](int stamp) { return DateTime::InChina(stamp).DayText(); };
    const int left = row->endTime - Main::_instance->GetCurrentTime();
    return fmt::format("节日任务:\n{}-{}\n", date(row->startTime), date(row->endTime)) +
           (left < 1 ? "剩余时间：已结束"
                     : fmt::format("剩余时间:{}钟", ToolManager::DaysHoursMinutes(left)));
  }

  Label text{this, "Text"};
  Rows<TaskItemUI> rows{this, "list"};
};

}  // namespace

void RegisterHolidayTasks() {
  MyLauncher::Add<GuoQinHuoDongPanel>("GuoQinHuoDongPanel", "节日任务");
}
