#pragma once

#include <string>

struct Task;
struct TaskItem;

// The name of the task. Those of the weekly ring add their place in it.
std::string TaskName(const Task& task);
// The progress as in 3/10, or 未完成 for tasks that aren't counted.
std::string TaskProgress(const TaskItem& item);
// What is to be done, and the progress. The details tell the progress of some kinds differently.
std::string TaskCondition(const TaskItem& item, bool isInDetails = false);
// Leads to the person who takes the task, on the world map. Returns false when the way there isn't
// open yet.
bool GoToTaskNpc(const Task& task);
