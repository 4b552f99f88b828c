#include "features/quests/quests.h"

#include "features/quests/TaskInfoPanel.h"
#include "rules/dailytasks.h"
#include "ui/screen.h"
#include "ui/uses.h"

void RegisterQuests() {
  MyLauncher::Add<TaskInfoPanel>("TaskInfoPanel", "任务详情");
  RegisterTasks();
  RegisterStories();
  RegisterReading();
  // This card lets the player do daily tasks again, so he can only use it after he has done one.
  HinderItemUse(InfoType::DayRefreshTimesCard, [](const auto&) {
    const auto canBeDoneAgain = [](const auto& known) {
      const TaskItem& item = *known.second;
      return item.step == GameServerMessage::VQTASKSTATUS_REWARD && CanBeDoneTwice(*item.task);
    };
    return std::ranges::any_of(Player().taskItemDic, canBeDoneAgain) ? ""
                                                                     : "今日没有可以重来的任务";
  });
}
