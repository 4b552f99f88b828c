#pragma once

#include <string>

struct Task;
struct TaskItem;

// Returns the task's name, with its number if it belongs to the weekly series (paohuan).
std::string TaskName(const Task& task);
// Returns the progress, such as 3/10. For tasks that aren't counted it returns 未完成 (unfinished).
std::string TaskProgress(const TaskItem& item);
// Returns what the player must do, and his progress. Only the details window passes true.
std::string TaskCondition(const TaskItem& item, bool isInDetails = false);
// Opens a talk with the person who accepts the task. Returns false if that's impossible.
bool GoToTaskNpc(const Task& task);
