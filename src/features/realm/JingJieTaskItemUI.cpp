#include "features/realm/JingJieTaskItemUI.h"

#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/combat/Fights.h"
#include "features/quests/TaskInfoPanel.h"
#include "player/CharacterData.h"
#include "player/records/dungeonrecords.h"
#include "protocol/enums.h"
#include "ui/screen.h"

namespace {

using enum TaskManner;
using GameServerMessage::VQTASKSTATUS_REWARD;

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
      const auto tower = Player().challengeServerData.find(task.value1);
      return of(tower == Player().challengeServerData.end() ? 0 : tower->second->historyFloor,
                task.value2);
    }
    default:
      return "未完成";
  }
}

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

// Returns whether the task with the id `than` comes after `task` in the same chain.
bool IsLater(const Task& task, int than) {
  constexpr int longestChain = 100;
  const Task* next = &task;
  for (int i = 0; i < longestChain && next; ++i) {
    if (next->nextTaskID == than) return true;
    next = Tables().taskData.Find(next->nextTaskID);
  }
  return false;
}

}  // namespace

std::vector<Shared<TaskItem>> OwnTasks(const std::vector<int32_t>& ids) {
  std::vector<Shared<TaskItem>> items;
  for (const int id : ids) {
    const Task* task = Tables().taskData.Find(id);
    const auto item = Player().taskItemDic.find(task ? task->taskItemid : 0);
    if (!task || item == Player().taskItemDic.end()) {
      Log::Info("the player hasn't got the task {}", id);
      continue;
    }
    items.push_back(item->second);
    // The server sends only the current task of a chain. Earlier tasks are shown as already
    // rewarded.
    if (item->second->taskId != id && IsLater(*task, item->second->taskId))
      items.back() = std::make_shared<TaskItem>(TaskItem{
          .id = task->taskItemid, .taskId = id, .task = task, .step = VQTASKSTATUS_REWARD});
  }
  return items;
}

void JingJieTaskItemUI::SetInfo(const Shared<TaskItem>& task,
                                const Shared<CharacterData>& character) {
  taskItem = task;
  chracter = character;
  const std::string& desc = taskItem->task->desc;
  if (taskItem->PanduanWancheng()) {
    taskDesc.SetText(TextManager::SetColor(desc + "（已完成）", ColorMySelf::Green));
    goBtn.SetActive(false);
    return;
  }
  // Only the tasks of the second rebirth show their names.
  const bool hasName = taskItem->taskId > 400000 && taskItem->taskId <= 400010;
  taskDesc.SetText("{}{}（{}）", hasName ? taskItem->task->name + "-" : "", desc,
                   TextManager::SetRedColor(Progress(*taskItem)));
  const char* caption = CaptionOf(taskItem->task->manner);
  goBtn.SetActive(caption);
  if (caption) goBtn.SetText(caption);
}

std::string JingJieTaskItemUI::WhyNot() const {
  if (!taskItem || !Player().character01) return "";
  const Task& task = *taskItem->task;
  if (const auto earlier = Player().taskItemDic.find(task.lastTaskID);
      task.lastTaskID != 0 && earlier != Player().taskItemDic.end() && earlier->second->step <= 1)
    return "需先完成 " + earlier->second->task->desc;
  const PlayerInfoForSocket& player = Player();
  const auto unless = [&](const char* name, int64_t owned) {
    return owned < task.value1 ? fmt::format("{}不足，无法操作", name) : "";
  };
  switch (task.manner) {
    case YueliValue:
      return unless("阅历", player.exp);
    case XiuweiValue:
      return unless("修为", player.jingjieCurrentXiuwei);
    case CoinValue:
      return unless("金钱", player.coin);
    case ExpValue:
      return unless("经验", player.character01->exp);
    default:
      return "";
  }
}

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
      const auto tower = Player().challengeServerData.find(task.value1);
      const int floor =
          tower == Player().challengeServerData.end() ? 0 : tower->second->currentFloor;
      if (task.value2 >= floor) return OnTiaoZhanBtnClick();
      break;
    }
    case YuanzhuIDClear:
      Model().CTosCreateYuanZhuBoss(task.value1);
      return;
    default:
      break;
  }
  SetInfo(taskItem);
}

void JingJieTaskItemUI::OnTiaoZhanBtnClick() {
  const ChallengeData* tower = Tables().challengeData.Find(taskItem->task->value1);
  if (!tower) return;
  if (Player().CheckMaxFloor(tower->id)) return MessageManger::Show("已经通过最高层，请重置后再来");
  if (Player().chuansongMapID != 0) {
    MessageManger::Show("即将前往或者正在试剑崖都无法进行其它操作");
    return MessageManger::Show("请离开试剑崖后再进行操作");
  }
  Fights::OnTiaozhanBtnClick(tower->id).Watch();
  MyUiManger::CloseBtnClick("ZhuanShengPanel");
}

void JingJieTaskItemUI::OnTaskBtnClick() {
  if (taskItem) TaskInfoPanel::Instance().Show(taskItem);
}
