#include "features/quests/tasktexts.h"

#include "config/menpai.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/map/mapplaces.h"
#include "features/quests/quests.h"
#include "ui/screen.h"

namespace {

using enum TaskManner;

enum class Goal { None, Value1, Value2, Value3, Hours, InUnits, Hundredths };

Goal GoalOf(TaskManner manner) {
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
      return Goal::Value1;
    case ShiwuIDTimes:
    case ResourcesNum:
    case CombatIDBeat:
    case ShouJiTaskItem:
    case AtkComBatMonsterTimes:
    case DefeatCombatTimesInMap:
    case LeiJiJianBaoTimes:
      return Goal::Value2;
    case LeiJiYiJiDmgTimes:
      return Goal::Value3;
    case CombatDmgPro:
    case DuoRenFuBenLeiJiDmg:
    case LeiJiDmgInYiJi:
      return Goal::InUnits;
    default:
      return Goal::None;
  }
}

Goal GoalInDetails(TaskManner manner) {
  switch (manner) {
    case DouFaXTimes:
    case ShiJieLiaoTianTimes:
    case TongGuanZuDuiFuBenTimes:
    case LeiJiJianBaoTimes:
    case LeiJiDmgInYiJi:
      return Goal::None;
    case ShiYongMouGeDaoLv:
      return Goal::Value2;
    case CombatDmgPro:
      return Goal::Hundredths;
    default:
      return GoalOf(manner);
  }
}

// Some affairs of a sect are counted in seconds.
bool IsTimed(const Task& task) {
  const ShiwuData* affair =
      task.manner == ShiwuIDTimes ? Tables().shiwuData.Find(task.value1) : nullptr;
  return affair && affair->type == AffairType::Timed;
}

std::string Progress(const TaskItem& item, Goal goal) {
  const Task& task = *item.task;
  const int done = item.param1;
  switch (IsTimed(task) ? Goal::Hours : goal) {
    case Goal::Value1:
      return fmt::format("{}/{}", done, task.value1);
    case Goal::Value2:
      return fmt::format("{}/{}", done, task.value2);
    case Goal::Value3:
      return fmt::format("{}/{}", done, task.value3);
    case Goal::Hours:
      return fmt::format("{:.2f}/{:.2f}", done / 3600.0, task.value2 / 3600.0);
    case Goal::InUnits:
      return ToolManager::NumShow(done) + "/" + ToolManager::NumShow(task.value2);
    case Goal::Hundredths:
      return fmt::format("{}/{}", done / 100, task.value2 / 100);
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
  return Progress(item, GoalOf(item.task->manner));
}

std::string TaskCondition(const TaskItem& item, bool isInDetails) {
  const Task& task = *item.task;
  // Whom he shall talk to takes the task, too: until then nothing was said.
  const bool isTalkDue =
      task.manner == TalkNPC && item.step == GameServerMessage::VQTASKSTATUS_FINISH;
  if (item.PanduanWancheng() && !isTalkDue)
    return TextManager::SetColor(task.desc + "（已完成）", ColorMySelf::Green);
  if (item.step != GameServerMessage::VQTASKSTATUS_ACTIVE && !isTalkDue) return task.desc;
  const Goal goal = isInDetails ? GoalInDetails(task.manner) : GoalOf(task.manner);
  return task.desc + "（" + TextManager::SetRedColor(Progress(item, goal)) + "）";
}

bool GoToTaskNpc(const Task& task) {
  const CastleNpcData* npc = Tables().castleNpcData.Find(task.npcID);
  if (!npc) return false;
  HideTasks();
  return GoToNpc(*npc);
}
