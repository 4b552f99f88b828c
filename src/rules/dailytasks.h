#pragma once

#include "config/taskrows.h"

// Returns whether a task begins only when the player accepts it. These are the tasks from his
// sect's notice board, those of his office in the sect, and those of his peach garden.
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

// Returns whether the player can use a card to do a task a second time on the same day. The daily
// sign-in can't be repeated.
inline bool CanBeDoneTwice(const Task& task) {
  return BeginsAnewEachDay(task) && !IsTakenOn(task) && task.manner != TaskManner::Qiandao;
}
