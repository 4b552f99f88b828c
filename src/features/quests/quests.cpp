#include "features/quests/quests.h"

#include "features/quests/TaskInfoPanel.h"

void RegisterQuests() {
  MyLauncher::Add<TaskInfoPanel>("TaskInfoPanel", "任务详情");
  RegisterTasks();
  RegisterStories();
  RegisterReading();
}
