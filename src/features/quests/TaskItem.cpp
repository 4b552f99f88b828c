/*
 * Requests the reward of a finished PiXiu day or week task without a click, once the player has
 * entered the game.
 */
#include "config/taskrows.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"

using namespace GameServerMessage;

void TaskItem::AutoSubmit() {
  const bool isPass = task->type == TaskType::PiXiuDayTask || task->type == TaskType::PiXiuWeekTask;
  if (isPass && step == VQTASKSTATUS_FINISH && PlayerInfoForSocket::_instance->isEnterGame)
    LogicModel::Instance->CTosOpTask(taskId, VQTASKOPTYPE_REWARD);
}
