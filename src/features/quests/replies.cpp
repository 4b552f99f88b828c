#include "config/task.h"
#include "core/MessageManger.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/task.h"

void LogicModel::STocUpdateTask(const TocUpdateTask& reply) {
  auto& tasks = PlayerInfoForSocket::_instance->taskItemDic;
  for (const TaskInfo& task : reply.tasks) {
    if (reply.Updatetype == VQPACKAGEUPDATETYPE_DEL)
      tasks.erase(task.taskID);
    else
      tasks[task.taskID] = std::make_shared<TaskItem>(
          TaskItem{.id = task.taskID, .taskId = task.taskID, .step = task.status});
  }
}

void LogicModel::STocOpTask(const TocOpTask& reply) {
  if (!reply.isSuccess) return MessageManger::Show("操作失败");
  MessageManger::ShowInventory(reply.items);
}
