#include "rules/taskgoals.h"

#include <algorithm>

#include "config/taskrows.h"

using enum TaskManner;

// Returns what a task is about, such as the id of a boss, and how many times the player must do it.
// The type of the task decides in which columns of the table these numbers are.
TaskGoal GoalOf(const Task& task) {
  switch (task.manner) {
    case KillBossIDTims:
    case ShiwuIDTimes:
    case ResourcesNum:
    case FubenMapID:
    case TiaozhanMapIDFloor:
    case ClearDramaid:
    case CombatIDBeat:
    case YuanzhuIDClear:
    case ChallengeServerDataFloorClear:
    case ShouJiTaskItem:
    case TalkNPC:
    case LianQi:
    case CombatDmgPro:
    case DuoRenFuBenLeiJiDmg:
    case AtkComBatMonsterTimes:
    case AtkServerMonster:
    case DefeatCombatTimesInMap:
    case LeiJiDmgInYiJi:
    case LeiJiTongGuanTiaoZhanCengShu:
    case LeiJiJianBaoTimes:
    case XinmoMapID:
    case CailiaoShouji:
    case HuobanJinhuaLv:
    case HuobanLevel:
    case ShiYongMouGeDaoLv:
      return {task.value1, std::max(task.value2, 1)};
    case LeiJiYiJiDmgTimes:
    case ZhuoGuiWanFaAtkGui:
      return {task.value1, std::max(task.value3, 1)};
    default:
      return {0, std::max(task.value1, 1)};
  }
}
