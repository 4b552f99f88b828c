#pragma once

#include <cstdint>

struct Task;

struct TaskGoal {
  int32_t which = 0;  // the id of a boss, a fight, an item …; 0 for any
  int32_t howMuch = 1;
};
TaskGoal GoalOf(const Task& task);

// The value of Task::recDition for tasks that require contributions to the player's sect.
constexpr int forContributions = 2;
