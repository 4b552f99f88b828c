#include "features/realm/JingJieTaskItemUI.h"

#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/combat/Fights.h"
#include "features/quests/TaskInfoPanel.h"
#include "player/CharacterData.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "protocol/enums.h"
#include "ui/screen.h"

namespace {

using enum TaskManner;
using GameServerMessage::VQTASKSTATUS_REWARD;

// Returns how far the player is, such as 3/10. The goal's column depends on what he must do.
std::string Progress(const TaskItem& item) {
  const Task& task = *item.task;
  const auto of = [](int64_t have, int64_t need) { return fmt::format("{}/{}", have, need); };
  switch (task.manner) {
    case CombatIDBeat:
    case LeiJiTongGuanTiaoZhanCengShu:
    case CailiaoShouji:
      return of(item.param1, task.value2);
    case Qiandao:
    case RonglianLeijiTimes:
    case LeijiDazaoTimes:
    case SuanGuaLeijiTimes:
    case KillMonsterNumContainSaoDang:
    case LeiJiTiaozhanSelfBossTimes:
    case DatiLianxuRightNDays:
    case ShiJieLiaoTianTimes:
    case TongGuanZuDuiFuBenTimes:
    case ZengSongMieGuiShuLiang:
      return of(item.param1, task.value1);
    case LeiJiYiJiDmgTimes:
    case ZhuoGuiWanFaAtkGui:
      return of(item.param1, task.value3);
    case ChallengeServerDataFloorClear: {
      const auto tower = Find(Player().challengeServerData, task.value1);
      return of(tower ? tower->historyFloor : 0, task.value2);
    }
    default:
      return "未完成";
  }
}

// Returns what a task's button offers: fight (挑战), pay (提交) or go (前往). nullptr: no button.
const char* CaptionOf(TaskManner manner) {
  switch (manner) {
    case XinmoMapID:
    case ChallengeServerDataFloorClear:
      return "挑战";
    case XiuweiValue:
    case YueliValue:
    case CoinValue:
    case ExpValue:
      return "提交";
    case YuanzhuIDClear:
      return "前往";
    default:
      return nullptr;
  }
}

// Returns whether `task` comes before the task with the id `later` in the same chain.
bool ComesBefore(const Task& task, int later) {
  constexpr int longestChain = 100;
  const Task* next = &task;
  for (int i = 0; i < longestChain && next; ++i) {
    if (next->nextTaskID == later) return true;
    next = Tables().taskData.Find(next->nextTaskID);
  }
  return false;
}

}  // namespace

// Returns the player's progress in each of these tasks. Those that he hasn't got are left out.
std::vector<Shared<TaskItem>> OwnTasks(const std::vector<int32_t>& ids) {
  std::vector<Shared<TaskItem>> items;
  for (const int id : ids) {
    const Task* task = Tables().taskData.Find(id);
    const auto current = Find(Player().taskItemDic, task ? task->taskItemid : 0);
    if (!task || !current) {
      Log::Info("the player hasn't got the task {}", id);
      continue;
    }
    // The server sends only the current task of a chain. Earlier ones are shown as rewarded.
    if (current->taskId != id && ComesBefore(*task, current->taskId))
      items.push_back(std::make_shared<TaskItem>(TaskItem{
          .id = task->taskItemid, .taskId = id, .task = task, .step = VQTASKSTATUS_REWARD}));
    else
      items.push_back(current);
  }
  return items;
}

void JingJieTaskItemUI::SetInfo(const Shared<TaskItem>& task) {
  taskItem = task;
  const std::string& desc = taskItem->task->desc;
  if (taskItem->PanduanWancheng()) {
    taskDesc.SetText(TextManager::SetColor(desc + "（已完成）", ColorMySelf::Green));
    return goBtn.SetActive(false);
  }
  // Only the tasks of the second rebirth show their names.
  constexpr int firstWithName = 400'001, lastWithName = 400'010;
  const bool hasName = taskItem->taskId >= firstWithName && taskItem->taskId <= lastWithName;
  taskDesc.SetText("{}{}（{}）", hasName ? taskItem->task->name + "-" : "", desc,
                   TextManager::SetRedColor(Progress(*taskItem)));
  const char* caption = CaptionOf(taskItem->task->manner);
  goBtn.SetActive(caption);
  if (caption) goBtn.SetText(caption);
}

// Returns why the player can't do this task yet, or can't pay what it takes, or an empty text.
std::string JingJieTaskItemUI::WhyNotDoable() const {
  if (!taskItem || !Player().character01) return "";
  const Task& task = *taskItem->task;
  const auto earlier = task.lastTaskID != 0 ? Find(Player().taskItemDic, task.lastTaskID) : nullptr;
  if (earlier && !earlier->PanduanWancheng()) return "需先完成 " + earlier->task->desc;
  const auto lackOf = [&](const char* name, int64_t owned) {
    return owned < task.value1 ? fmt::format("{}不足，无法操作", name) : "";
  };
  switch (task.manner) {
    case YueliValue:
      return lackOf("阅历", Player().exp);
    case XiuweiValue:
      return lackOf("修为", Player().jingjieCurrentXiuwei);
    case CoinValue:
      return lackOf("金钱", Player().coin);
    case ExpValue:
      return lackOf("经验", Player().character01->exp);
    default:
      return "";
  }
}

// Pays what the task takes, or starts the fight that it asks for.
void JingJieTaskItemUI::OnGoBtnClick() {
  const Task& task = *taskItem->task;
  switch (task.manner) {
    case XiuweiValue:
    case YueliValue:
    case CoinValue:
    case ExpValue:
      Model().CTosFinishCostTypeTask(taskItem->taskId).ShowMask();
      return;
    case ChallengeServerDataFloorClear: {
      const auto tower = Find(Player().challengeServerData, task.value1);
      const int nextFloor = tower ? tower->currentFloor : 0;
      const int wantedFloor = task.value2;  // the player must clear it for this task
      if (nextFloor <= wantedFloor) return OnTiaoZhanBtnClick();
      break;
    }
    case YuanzhuIDClear:
      Model().CTosCreateYuanZhuBoss(task.value1);  // summons the boss whom he must defeat
      return;
    default:
      break;
  }
  SetInfo(taskItem);  // there is nothing to do, so the row may be out of date
}

// Starts the fight on the next floor of the tower that the task names.
void JingJieTaskItemUI::OnTiaoZhanBtnClick() {
  const ChallengeData* tower = Tables().challengeData.Find(taskItem->task->value1);
  if (!tower) return;
  if (Player().CheckMaxFloor(tower->id)) return MessageManger::Show("已经通过最高层，请重置后再来");
  // The player is at the sword cliff (试剑崖) or on his way there, and can do nothing else.
  if (Player().chuansongMapID != 0) {
    MessageManger::Show("即将前往或者正在试剑崖都无法进行其它操作");
    return MessageManger::Show("请离开试剑崖后再进行操作");
  }
  Fights::OnTiaozhanBtnClick(tower->id).Watch();
  // The page of a partner's rebirth lists such tasks, too. It closes if it is open.
  MyUiManger::CloseBtnClick("ZhuanShengPanel");
}

void JingJieTaskItemUI::OnTaskBtnClick() {
  if (taskItem) TaskInfoPanel::Instance().Show(taskItem);
}
