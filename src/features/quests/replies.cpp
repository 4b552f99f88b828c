/*
 * Answers a task reply with a failure toast or its items.
 */
#include "core/MessageManger.h"
#include "net/LogicModel.h"
#include "protocol/task.h"

void LogicModel::STocOpTask(const TocOpTask& reply) {
  if (!reply.isSuccess) return MessageManger::Show("操作失败");
  MessageManger::ShowInventory(reply.items);
}
