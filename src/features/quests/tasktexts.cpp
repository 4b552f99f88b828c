#include "features/quests/tasktexts.h"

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

// How the progress of a task is written: not at all, as 3/10, in hours, with units such as 万 (ten
// thousand), or divided by 100.
enum class Told { Not, Plainly, Hours, InUnits, Hundredths };

Told InList(TaskManner manner) {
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
      return Told::Plainly;
    case CombatDmgPro:
    case DuoRenFuBenLeiJiDmg:
    case LeiJiDmgInYiJi:
      return Told::InUnits;
    default:
      return Told::Not;
  }
}

Told InDetails(TaskManner manner) {
  switch (manner) {
    case DouFaXTimes:
    case ShiJieLiaoTianTimes:
    case TongGuanZuDuiFuBenTimes:
    case LeiJiJianBaoTimes:
    case LeiJiDmgInYiJi:
      return Told::Not;
    case ShiYongMouGeDaoLv:
      return Told::Plainly;
    case CombatDmgPro:
      return Told::Hundredths;
    default:
      return InList(manner);
  }
}

bool IsTimed(const Task& task) {
  const ShiwuData* affair =
      task.manner == ShiwuIDTimes ? Tables().shiwuData.Find(task.value1) : nullptr;
  return affair && affair->type == AffairType::Timed;
}

std::string Progress(const TaskItem& item, Told how) {
  const Task& task = *item.task;
  const int done = item.param1, goal = GoalOf(task).howMuch;
  switch (IsTimed(task) ? Told::Hours : how) {
    case Told::Plainly:
      return fmt::format("{}/{}", done, goal);
    case Told::Hours:
      return fmt::format("{:.2f}/{:.2f}", done / 3600.0, goal / 3600.0);
    case Told::InUnits:
      return ToolManager::NumShow(done) + "/" + ToolManager::NumShow(goal);
    case Told::Hundredths:
      return fmt::format("{}/{}", done / 100, goal / 100);
    default:
      return "未完成";
  }
}

}  // namespace

std::string TaskName(const Task& task) {
  const PlayerInfoForSocket& player = Player();
  if (task.type != TaskType::LuckyWeekPaoHuan || player.PaoHuanStep < 0) return task.name;
  return fmt::format("{}（{}/{}环）", task.name, player.PaoHuanStep + 1, player.PaoHuanStepMax);
}

std::string TaskProgress(const TaskItem& item) {
  return Progress(item, InList(item.task->manner));
}

std::string TaskCondition(const TaskItem& item, bool isInDetails) {
  const Task& task = *item.task;
  // A finished task isn't marked as done yet if the player still has to talk to somebody.
  const bool isTalkDue =
      task.manner == TalkNPC && item.step == GameServerMessage::VQTASKSTATUS_FINISH;
  if (item.PanduanWancheng() && !isTalkDue)
    return TextManager::SetColor(task.desc + "（已完成）", ColorMySelf::Green);
  if (item.step != GameServerMessage::VQTASKSTATUS_ACTIVE && !isTalkDue) return task.desc;
  const Told how = isInDetails ? InDetails(task.manner) : InList(task.manner);
  return task.desc + "（" + TextManager::SetRedColor(Progress(item, how)) + "）";
}

bool GoToTaskNpc(const Task& task) {
  const CastleNpcData* npc = Tables().castleNpcData.Find(task.npcID);
  if (!npc) return false;
  HideTasks();
  return GoToNpc(*npc);
}
