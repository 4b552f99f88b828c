#pragma once

#include <cstdint>

struct Task;

// What a task waits for.
struct TaskGoal {
  int32_t which = 0;  // one boss, fight, item …: 0 for any
  int32_t howMuch = 1;
};
TaskGoal GoalOf(const Task& task);

// Some are only for whoever has so many contributions to his sect. A recDition.
constexpr int forContributions = 2;
