#pragma once

#include <string>

struct Task;
struct TaskItem;

// Returns the name of a task. If the task belongs to the weekly series (paohuan), its number in the
// series is added.
std::string TaskName(const Task& task);
// Returns the progress, such as 3/10. For tasks that aren't counted it returns 未完成 (unfinished).
std::string TaskProgress(const TaskItem& item);
// Returns what the player has to do, and the progress. The details window passes true for
// isInDetails, because it writes the progress of some tasks in another way than lists do.
std::string TaskCondition(const TaskItem& item, bool isInDetails = false);
// Takes the player to the person on the world map to whom he hands in the task. Returns false if he
// can't go there yet.
bool GoToTaskNpc(const Task& task);
