#include "config/taskrows.h"

#include "config/calendar.h"
#include "config/columns.h"
#include "config/csvmanager.h"
#include "engine/Log.h"
#include "protocol/task.h"

using namespace config;
using namespace GameServerMessage;

namespace {

TaskType ToTaskType(std::string_view cell) {
  return FromCode<TaskType>(
      cell, {{1, 1, TaskType::Achieve}, {2, 2, TaskType::Dayly}, {3, 15, TaskType::Jingjie}});
}

// A range of codes stands for consecutive enumerators: 101 is Yueli, and 102 is the next one.
TaskManner ToTaskManner(std::string_view cell) {
  return FromCode<TaskManner>(cell, {{1, 11, TaskManner::Ronglian},
                                     {101, 107, TaskManner::Yueli},
                                     {111, 146, TaskManner::ClearDramaid},
                                     {147, 173, TaskManner::AtkServerMonster},
                                     {201, 202, TaskManner::XinmoMapID},
                                     {301, 303, TaskManner::HuobanJinhuaLv}});
}

UITransformType ToTaskScreen(std::string_view cell) {
  return FromCode(cell, {{101, 107, UITransformType::LianQi}}, UITransformType::None);
}

void NoteBattlePass(Task& row, const Cells&) {
  if (row.type == TaskType::PiXiuDayTask || row.type == TaskType::PiXiuWeekTask)
    Log::Info("task {} belongs to the battle pass", row.id);
}

}  // namespace

// Takes over the server's news about a task. If the task is finished, this can claim its reward.
void TaskItem::SetData(const TaskInfo& info) {
  task = &CsvManager::_instance->taskData[info.taskID];
  taskId = info.taskID;
  id = task->taskItemid;
  step = info.status;
  param1 = info.value;
  AutoSubmit();  // players needn't claim the rewards for tasks of the battle pass
}

bool TaskItem::PanduanWancheng(int32_t combatPointID) {
  if (step == VQTASKSTATUS_REWARD) return true;
  if (task->manner != TaskManner::CombatIDBeat || task->value1 != combatPointID) return false;
  step = VQTASKSTATUS_FINISH;
  return true;
}

// Tasks whose reward can be claimed come first in lists.
bool TaskItem::operator<(const TaskItem& other) const {
  const auto rank = [](const TaskItem& item) {
    switch (item.step) {
      case VQTASKSTATUS_FINISH:  // the reward can be claimed
        return 0;
      case VQTASKSTATUS_ACTIVE:
        return 1;
      case VQTASKSTATUS_REWARD:  // the reward has been claimed
        return 2;
      default:
        return 3;
    }
  };
  return std::pair(rank(*this), task->index) < std::pair(rank(other), other.task->index);
}

ROWS(Task, id, COLS(id), COL_AS(ToTaskType, type), COL_AS(ToTaskManner, manner),
     COLS(value1, value2, value3, value4, npcID, diaLogID01, diaLogID02, lastTaskID, nextTaskID,
          taskItemid, subName, name, desc, rewardDesc, spriteName, xiayiValue, xiuweiExp, yueliExp,
          exp, coin, gongxian, weiwang, quality),
     COL_AS(ToTaskScreen, uiTransformType),
     COLS(inventoryIDs, inventoryNums, recNpcID, recDiaLog, recDition, recParams, desc02,
          zhanlingExp, index, taskTag),
     THEN(NoteBattlePass));

ROWS(TaskItem, id, COLS(id, taskId, param1, step));
