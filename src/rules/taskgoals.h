#pragma once

#include <cstdint>

struct Task;

struct TaskGoal {
  int32_t which = 0;  // the id of a boss, a fight, an item …; 0 for any
  int32_t howMuch = 1;
};
TaskGoal GoalOf(const Task& task);

// Some tasks have a condition for accepting them, Task::recDition. This value means that the player
// needs enough contributions to his sect.
constexpr int forContributions = 2;
