#pragma once

#include "config/taskrows.h"

// Some tasks begin only when the player accepts them. Returns whether this is such a task.
inline bool IsTakenOn(const Task& task) {
  using enum TaskType;
  return task.type == MenpaiFabu || task.type == MenpaiJob || task.type == PanTaoYuanDayTask ||
         task.type == PanTaoYuanOverTask;
}

// Returns whether the player can do this task again each day.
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

// Returns whether the player can use a card to repeat a task on the same day.
inline bool CanBeDoneTwice(const Task& task) {
  return BeginsAnewEachDay(task) && !IsTakenOn(task) && task.manner != TaskManner::Qiandao;
}
