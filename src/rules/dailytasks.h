#pragma once

#include "config/taskrows.h"

// Whether the player chooses to take on a task: from his sect's board, for a post, or in his peach
// garden.
inline bool IsTakenOn(const Task& task) {
  using enum TaskType;
  return task.type == MenpaiFabu || task.type == MenpaiJob || task.type == PanTaoYuanDayTask ||
         task.type == PanTaoYuanOverTask;
}

inline bool BeginsAnewEachDay(const Task& task) {
  switch (task.type) {
    case TaskType::Dayly:
    case TaskType::MenpaiFabu:
    case TaskType::Activity:
    case TaskType::LuckyDayly:
    case TaskType::PanTaoYuanDayTask:
    case TaskType::PiXiuDayTask:
      return true;
    default:
      return false;
  }
}

// Whether a card lets the player do a task again on the day on which he claimed its reward. The
// sign-in isn't among them.
inline bool CanBeDoneTwice(const Task& task) {
  return BeginsAnewEachDay(task) && !IsTakenOn(task) && task.manner != TaskManner::Qiandao;
}
