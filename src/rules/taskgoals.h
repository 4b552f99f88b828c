#pragma once

#include <cstdint>

struct Task;

struct TaskGoal {
  int32_t which = 0;  // the id of a boss, a fight, an item …; 0 for any
  int32_t howMuch = 1;
};
TaskGoal GoalOf(const Task& task);

// A value of Task::recDition. It means that only players with enough contributions to their sect
// can accept the task.
constexpr int forContributions = 2;
