/*
 * Shows the player's tasks for the festivals that are running, with the time left, and tells other
 * pages whether there is such a festival. Everything derives from Festivals(), which reads the
 * table anew on each call, so a festival whose period ends drops out without any cached state to
 * reset. UpdateShow fills both the rows and the times, while the tick each second renews only the
 * times.
 */
#include "config/calendar.h"
#include "config/taskrows.h"
#include "core/ToolManager.h"
#include "features/quests/TaskItemUI.h"
#include "features/welfare/welfare.h"
#include "ui/RedDotRegister.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The pointers refer to rows of the config table, so callers must not delete them.
std::vector<const HuoDongData*> Festivals() {
  std::vector<const HuoDongData*> running;
  for (const auto [id, row] : Tables().huodongdata)
    if (row->type == UITransformType::RenWu && Period(*row).IsOpen()) running.push_back(row);
  return running;
}

// Returns the player's tasks for the present festivals that have this status.
std::vector<Shared<TaskItem>> TasksAt(CmdTaskStatus step) {
  // Fetched once before the loop, so that all tasks are compared with the same festivals. A task
  // names its festival by id in value4.
  const std::vector<const HuoDongData*> festivals = Festivals();
  std::vector<Shared<TaskItem>> tasks;
  for (const auto& [id, item] : Player().taskItemDic)
    if (item->task->type == TaskType::Activity && item->step == step &&
        std::ranges::count(festivals, item->task->value4, &HuoDongData::id))
      tasks.push_back(item);
  return tasks;
}

// The panel with the tasks of the present festivals, and the time that is left.
class GuoQinHuoDongPanel final : public SinglePanel<GuoQinHuoDongPanel> {
 public:
  // Lists the festivals' tasks: first those with a reward to claim, and last the claimed ones.
  void UpdateShow() override {
    std::vector<Shared<TaskItem>> tasks;
    // The order of this list is the order on the page. Tasks with another status are left out.
    for (const auto step : {VQTASKSTATUS_FINISH, VQTASKSTATUS_ACTIVE, VQTASKSTATUS_REWARD})
      std::ranges::copy(TasksAt(step), std::back_inserter(tasks));
    rows.Fill(tasks, [](TaskItemUI& row, const Shared<TaskItem>& item) {
      row.SetItemData(item, item->task->type);
    });
    ShowTimes();
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Tasks}); }
  void OnSecond() override { ShowTimes(); }
  void ShowTimes() {
    const std::vector<const HuoDongData*> festivals = Festivals();
    std::string times;
    for (const HuoDongData* festival : festivals) times += TimesOf(Period(*festival));
    // Each festival's text ends with a line break, so several can simply be joined.
    text.SetText("节日任务:\n" + (festivals.empty() ? "剩余时间：已结束" : times));
  }

  static std::string TimesOf(const Period& period) {
    // A period without an end has no time left to count, so only its days are shown.
    if (!period.hasEnd) return period.Days() + "\n";
    return fmt::format("{}\n剩余时间:{}钟\n", period.Days("-"),
                       ToolManager::DaysHoursMinutes(period.SecondsLeft()));
  }

  Label text{this, "Text"};
  Rows<TaskItemUI> rows{this, "list"};
};

}  // namespace

// LibaoPanel offers its 节日 page only while this is true.
bool IsFestivalOn() {
  return !Festivals().empty();
}

void RegisterHolidayTasks() {
  constexpr int festivalTaskDone = 27;
  MyLauncher::Add<GuoQinHuoDongPanel>("GuoQinHuoDongPanel", "节日任务");
  // Only finished tasks count here, so the dot's condition turns false once the last reward is
  // claimed.
  RedDotRegister::Add(festivalTaskDone, [] { return !TasksAt(VQTASKSTATUS_FINISH).empty(); });
}
