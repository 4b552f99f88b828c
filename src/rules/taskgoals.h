#pragma once

#include <cstdint>

struct Task;

struct TaskGoal {
  int32_t which = 0;  // the id of a boss, a fight, an item …; 0 for any
  int32_t howMuch = 1;
};
TaskGoal GoalOf(const Task& task);

// Task::recDition says on which condition the player can accept a task. This value means that he
// needs enough contributions to his sect.
constexpr int forContributions = 2;
