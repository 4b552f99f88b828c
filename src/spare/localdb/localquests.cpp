// How quests begin, end and give their rewards in the offline version of the game.
#include "config/taskrows.h"
#include "spare/localdb/PlayerInfoManager.h"

void TaskItem::ReciveTask() {
  step = 1;
}

void TaskItem::QuitTask() {
  param1 = step = 0;
}

void TaskItem::RecieveNextTask() {
  if (task->nextTaskID == 0) return;
  task = &PlayerInfoManager::Instance().taskData[task->nextTaskID];
  taskId = task->id;
  step = 1;
}

void TaskItem::ChanggeDatiParam(bool isContiue) {
  param1 = isContiue ? param1 + 1 : 0;
}

void TaskItem::ClearTaskItem() {
  param1 = 0;
  step = 1;
}

void TaskItem::RewardTask() {
  PlayerInfoManager& game = PlayerInfoManager::Instance();
  if (task->manner == TaskManner::CailiaoShouji && !game.InventoryCost(task->value1, task->value2))
    return;
  step = 3;
  const auto pay = [&](int amount, const char* name, auto give) {
    if (amount <= 0) return;
    give(amount);
    game.Tell(fmt::format("{}+{}", name, amount));
  };
  pay(task->exp, "经验", [&](int exp) { game.AddExp(exp, false, false); });
  pay(task->yueliExp, "阅历", [&](int exp) { game.XiuweiAddExp(exp); });
  pay(task->coin, "金钱", [&](int coin) { game.ChangeCoin(coin, false); });
  pay(task->xiayiValue, "侠义值", [&](int value) { game.AddXiaYiValue(value); });
  if (!task->inventoryIDs.empty() && task->inventoryIDs[0] != 0)
    game.AddReward(task->inventoryIDs, task->inventoryNums, "获得 ", " x");
  if (task->type == TaskType::Zhuansheng) ClearTaskItem();
}
