#pragma once

#include <string>

struct Task;
struct TaskItem;

// The name, with the place in its ring for a task of the weekly ring.
std::string TaskName(const Task& task);
// 3/10, or 未完成 for what isn't counted.
std::string TaskProgress(const TaskItem& item);
// What is to be done and how far the player is. The details count a few kinds in their own way.
std::string TaskCondition(const TaskItem& item, bool isInDetails = false);
// To whom the task is handed in, on the map of the world. False when the way there isn't open yet.
bool GoToTaskNpc(const Task& task);
