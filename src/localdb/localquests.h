#pragma once

struct TaskItem;

// Quests that no server counts and pays.
void ReciveTask(TaskItem& quest);
void QuitTask(TaskItem& quest);
void RecieveNextTask(TaskItem& quest);
void ChanggeDatiParam(TaskItem& quest, bool isContiue);  // one more, or the row is broken
void ClearTaskItem(TaskItem& quest);                     // from the start
void RewardTask(TaskItem& quest);
