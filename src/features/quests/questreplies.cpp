#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/taskrows.h"
#include "core/MessageManger.h"
#include "net/LogicModel.h"
#include "protocol/task.h"

// Shows a task's rewards as toasts: those in the table, and items that the server has added.
void LogicModel::STocOpTask(const TocOpTask& reply) {
  if (!reply.isSuccess) return MessageManger::Show("操作失败");
  if (const Task* task = Tables().taskData.Find(reply.taskid)) {
    const std::pair<const char*, int> gains[] = {
        {"经验+", task->exp},        {"阅历+", task->yueliExp},     {"金钱+", task->coin},
        {"修为+", task->xiuweiExp},  {"侠义值+", task->xiayiValue}, {"门派贡献+", task->gongxian},
        {"门派威望+", task->weiwang}};
    for (const auto& [label, amount] : gains)
      if (amount > 0) MessageManger::Show(label + std::to_string(amount));
    // In the table, a first id of 0 means that the task brings no items.
    if (!task->inventoryIDs.empty() && task->inventoryIDs[0] != 0)
      for (auto [id, count] : Counted(task->inventoryIDs, task->inventoryNums))
        MessageManger::ShowAddItem(id, count);
  }
  MessageManger::ShowInventory(reply.items);
}
