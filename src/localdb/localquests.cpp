/*
 * Keeps a quest's progress in the caller's TaskItem: step is 1 once the quest is accepted, 3 once
 * it is rewarded and 0 once it is given up, and param1 holds a running count. Costs and rewards go
 * through PlayerInfoManager.
 */
#include "localdb/localquests.h"

#include "config/taskrows.h"
#include "localdb/PlayerInfoManager.h"

void ReciveTask(TaskItem& quest) {
  quest.step = 1;
}

void QuitTask(TaskItem& quest) {
  quest.param1 = quest.step = 0;
}

void RecieveNextTask(TaskItem& quest) {
  if (quest.task->nextTaskID == 0) return;
  // The quest keeps the address of this table entry, so the entry has to stay in place while the
  // quest uses it.
  const Task& next = PlayerInfoManager::Instance().taskData[quest.task->nextTaskID];
  quest.taskId = next.id;
  quest.task = &next;
  quest.step = 1;
}

void ChanggeDatiParam(TaskItem& quest, bool isContiue) {
  quest.param1 = isContiue ? quest.param1 + 1 : 0;
}

void ClearTaskItem(TaskItem& quest) {
  quest.param1 = 0;
  quest.step = 1;
}

void RewardTask(TaskItem& quest) {
  PlayerInfoManager& store = PlayerInfoManager::Instance();
  // Only a quest of this manner costs items. If InventoryCost fails, the quest stays as it was and
  // pays nothing.
  if (quest.task->manner == TaskManner::CailiaoShouji &&
      !store.InventoryCost(quest.task->value1, quest.task->value2))
    return;
  quest.step = 3;
  const auto pay = [&](int amount, const char* name, auto give) {
    if (amount <= 0) return;
    give(amount);
    store.Tell(fmt::format("{}+{}", name, amount));
  };
  pay(quest.task->exp, "经验", [&](int exp) { store.AddExp(exp, false, false); });
  pay(quest.task->yueliExp, "阅历", [&](int exp) { store.XiuweiAddExp(exp); });
  pay(quest.task->coin, "金钱", [&](int coin) { store.ChangeCoin(coin, false); });
  pay(quest.task->xiayiValue, "侠义值", [&](int value) { store.AddXiaYiValue(value); });
  if (!quest.task->inventoryIDs.empty() && quest.task->inventoryIDs[0] != 0)
    store.AddReward(quest.task->inventoryIDs, quest.task->inventoryNums, "获得 ", " x");
  // Such a quest starts over at once: its step goes from 3 back to 1.
  if (quest.task->type == TaskType::Zhuansheng) ClearTaskItem(quest);
}
