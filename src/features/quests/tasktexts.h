#pragma once

#include <string>

struct Task;
struct TaskItem;

// Returns the task's name, with its number if it belongs to the weekly series (paohuan).
std::string TaskName(const Task& task);
// Returns the progress, such as 3/10, or 未完成 (unfinished) if the task has no number.
std::string TaskProgress(const TaskItem& item);
float TaskShare(const TaskItem& item);  // the same as a part of 1, or 0 without a number
std::string TaskCondition(const TaskItem& item, bool isInDetails = false);
// Opens a conversation with the person of the task, or returns false if that isn't possible.
bool GoToTaskNpc(const Task& task);
