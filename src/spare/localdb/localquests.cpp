// How quests begin, end and give their rewards in the offline version of the game.
#include "config/taskrows.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"

void TaskItem::ReciveTask() {
  step = QuestStep::Accepted;
}
void TaskItem::QuitTask() {
  param1 = 0;
  step = QuestStep::NotAccepted;
}
void TaskItem::RecieveNextTask() {
  if (task->nextTaskID == 0) return;
  task = &PlayerInfoManager::Instance().taskData[task->nextTaskID];
  taskId = task->id;
  step = QuestStep::Accepted;
}

void TaskItem::ChanggeDatiParam(bool isContiue) {
  param1 = isContiue ? param1 + 1 : 0;
}
void TaskItem::ClearTaskItem() {
  param1 = 0;
  step = QuestStep::Accepted;
}

// Rewards the player. If he had to collect items, he must still have them, and they are taken.
void TaskItem::RewardTask() {
  PlayerInfoManager& game = PlayerInfoManager::Instance();
  const int collected = task->value1, count = task->value2;
  if (task->manner == TaskManner::CailiaoShouji && !game.InventoryCost(collected, count)) return;
  step = QuestStep::Rewarded;
  const auto pay = [&](int amount, const char* name, auto give) {
    if (amount <= 0) return;
    give(amount);
    game.Tell(fmt::format("{}+{}", name, amount));
  };
  pay(task->exp, "经验", [&](int exp) { game.AddExp(exp); });
  pay(task->yueliExp, "阅历", [&](int exp) { game.XiuweiAddExp(exp); });
  pay(task->coin, "金钱", [&](int coin) { game.ChangeCoin(coin); });
  pay(task->xiayiValue, "侠义值", [&](int value) { game.AddXiaYiValue(value); });
  if (!task->inventoryIDs.empty() && task->inventoryIDs[0] != 0)
    game.AddReward(task->inventoryIDs, task->inventoryNums, "获得 ", " x");
  // The player must do the tasks for a partner's rebirth again for the next partner.
  if (task->type == TaskType::Zhuansheng) ClearTaskItem();
}
