#pragma once

#include "config/taskrows.h"

// The player takes these on himself: from the board of his sect, for a post, or in his peach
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

// Once he has been rewarded for it, a card lets him do it again on the same day. Nobody signs in
// twice.
inline bool CanBeDoneTwice(const Task& task) {
  return BeginsAnewEachDay(task) && !IsTakenOn(task) && task.manner != TaskManner::Qiandao;
}
