#include "features/quests/tasktexts.h"

#include <algorithm>

#include "config/menpai.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/map/mapplaces.h"
#include "features/quests/quests.h"
#include "rules/taskgoals.h"
#include "ui/screen.h"

namespace {

using enum TaskManner;
using enum GameServerMessage::CmdTaskStatus;

// How a task's progress is written: not at all, as 3/10, in hours, as 3万, or divided by 100.
enum class Format { None, Plain, Hours, WithUnits, Hundredths };

// Returns how lists show the progress of such tasks. They only say "unfinished" for all types that
// aren't named here. There is no rule behind this: some of those count something, too.
Format FormatInList(TaskManner manner) {
  switch (manner) {
    case Ronglian:
    case Fuben:
    case Tiaozhan:
    case Saodang:
    case Dazao:
    case Cuilian:
    case TiaozhanSelfBossTimes:
    case MoShenHuoDongTimes:
    case KillMonsterNum:
    case RonglianLeijiTimes:
    case SuanGuaLeijiTimes:
    case ZhurenweileLeijiTimes:
    case DouFaXTimes:
    case LeiJiTanSuoDanRenFuben:
    case LeiJiTanSuoZuDuiFuben:
    case LeiJiTianJiFloors:
    case LeiJiQuitFight:
    case LeiJiGuanXing:
    case KillMonsterNumContainSaoDang:
    case LeiJiTiaozhanSelfBossTimes:
    case LeiJiMoShenHuoDongTimes:
    case ShiJieLiaoTianTimes:
    case TongGuanZuDuiFuBenTimes:
    case ShiwuIDTimes:
    case ResourcesNum:
    case CombatIDBeat:
    case ShouJiTaskItem:
    case AtkComBatMonsterTimes:
    case DefeatCombatTimesInMap:
    case LeiJiJianBaoTimes:
    case LeiJiYiJiDmgTimes:
      return Format::Plain;
    case CombatDmgPro:
    case DuoRenFuBenLeiJiDmg:
    case LeiJiDmgInYiJi:
      return Format::WithUnits;
    default:
      return Format::None;
  }
}

// Returns how the details window shows the progress of such tasks.
Format FormatInDetails(TaskManner manner) {
  switch (manner) {
    case DouFaXTimes:
    case ShiJieLiaoTianTimes:
    case TongGuanZuDuiFuBenTimes:
    case LeiJiJianBaoTimes:
    case LeiJiDmgInYiJi:
      return Format::None;  // another line of the window already says it
    case ShiYongMouGeDaoLv:
      return Format::Plain;
    case CombatDmgPro:
      return Format::Hundredths;
    default:
      return FormatInList(manner);
  }
}

bool IsTimed(const Task& task) {
  if (task.manner != ShiwuIDTimes) return false;
  const ShiwuData* affair = Tables().shiwuData.Find(task.value1);
  return affair && affair->type == AffairType::Timed;
}

// Returns how far the player is with a task, such as 3/10.
std::string Progress(const TaskItem& item, Format format) {
  const Task& task = *item.task;
  const int done = item.param1, goal = GoalOf(task).howMuch;
  constexpr double secondsPerHour = 3600;
  switch (IsTimed(task) ? Format::Hours : format) {
    case Format::Plain:
      return fmt::format("{}/{}", done, goal);
    case Format::Hours:
      return fmt::format("{:.2f}/{:.2f}", done / secondsPerHour, goal / secondsPerHour);
    case Format::WithUnits:
      return ToolManager::NumShow(done) + "/" + ToolManager::NumShow(goal);
    case Format::Hundredths:
      return fmt::format("{}/{}", done / 100, goal / 100);
    case Format::None:
      break;
  }
  return "未完成";
}

}  // namespace

std::string TaskName(const Task& task) {
  const PlayerInfoForSocket& player = Player();
  if (task.type != TaskType::LuckyWeekPaoHuan || player.PaoHuanStep < 0) return task.name;
  return fmt::format("{}（{}/{}环）", task.name, player.PaoHuanStep + 1, player.PaoHuanStepMax);
}

std::string TaskProgress(const TaskItem& item) {
  return Progress(item, FormatInList(item.task->manner));
}

float TaskShare(const TaskItem& item) {
  const int goal = GoalOf(*item.task).howMuch;
  if (FormatInList(item.task->manner) == Format::None || goal <= 0) return 0;
  return std::clamp(static_cast<float>(item.param1) / static_cast<float>(goal), 0.0f, 1.0f);
}

// Returns what the player must do, and how far he is.
std::string TaskCondition(const TaskItem& item, bool isInDetails) {
  const Task& task = *item.task;
  // If the player only has to talk to somebody, the server finishes the task when he accepts it. He
  // sees it as unfinished until he has talked to that person.
  const bool isTalkDue = task.manner == TalkNPC && item.step == VQTASKSTATUS_FINISH;
  if (item.step == VQTASKSTATUS_ACTIVE || isTalkDue) {
    const Format format = isInDetails ? FormatInDetails(task.manner) : FormatInList(task.manner);
    return task.desc + "（" + TextManager::SetRedColor(Progress(item, format)) + "）";
  }
  if (item.PanduanWancheng())
    return TextManager::SetColor(task.desc + "（已完成）", ColorMySelf::Green);
  return task.desc;  // he hasn't accepted the task yet
}

bool GoToTaskNpc(const Task& task) {
  const CastleNpcData* npc = Tables().castleNpcData.Find(task.npcID);
  if (!npc) return false;
  HideTasks();
  return GoToNpc(*npc);
}
