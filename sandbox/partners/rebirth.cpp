#include "config/csvmanager.h"
#include "config/taskrows.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/treasure.h"
#include "rules/partnerrebirth.h"
#include "sandbox/partners/parts.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns whether a partner can be reborn. The second rebirth also requires his ascension.
bool MayBeReborn(const Player& player, const CharMainData& partner) {
  const int32_t reborn = partner.zhuanshengLv;
  return partner.lv >= PartnerRebirth::leastLevel && reborn < PartnerRebirth::last &&
         (reborn != 1 || partner.feiShengFlag == 1) &&
         player.props->JingjieLevel >= PartnerRebirth::LeastRealm(reborn);
}

// Sets the partner whose rebirth the player prepares, or 0 for none. There is only one at a time.
void SetChosen(Visit& visit, int32_t charIndex) {
  visit.player.props->ZhuanshengCharacterId = charIndex;
  visit.PushProps({VQPROPTYPE_ZHUANSHENGCHARACTERID});
}

// Begins the tasks for a partner's next rebirth, and returns them all. Those that are only for
// rebirths must be done again for each partner. The others, such as achievements, stay as they are.
std::vector<TaskInfo> BeginTasks(const Visit& visit, const CharMainData& partner) {
  const std::vector<int32_t> ids = RebirthTasks(partner.configID, partner.zhuanshengLv);
  std::vector<TaskInfo> tasks;
  for (TaskInfo& task : visit.player.Of<Tasks>().all) {
    if (!std::ranges::count(ids, task.taskID)) continue;
    const Task& row = visit.server.tables.taskData[task.taskID];
    const bool isOnlyForRebirth = row.type == TaskType::Zhuansheng;
    if (isOnlyForRebirth) task = {.taskID = task.taskID, .status = VQTASKSTATUS_ACTIVE};
    tasks.push_back(task);
  }
  return tasks;
}

// The player begins the tasks for a partner's rebirth, which makes this partner stronger.
void Start(Visit& visit, const TosDaoLvStartZhuanSheng& ask, TocDaoLvStartZhuanSheng&) {
  const CharMainData& partner = *PartnerOf(visit, ask.id).mainData;
  const bool isAnotherChosen = visit.player.props->ZhuanshengCharacterId != 0;
  // The client checks the other conditions itself, so they need no error code of their own.
  if (isAnotherChosen || !MayBeReborn(visit.player, partner))
    throw Refusal{RET_DAOLV_HAVEZHUANSHENGCHARID};
  SetChosen(visit, partner.id);
  TellTasks(visit, BeginTasks(visit, partner));
}

// The chosen partner is reborn, after the player has done the tasks or with a card instead.
void Finish(Visit& visit, const TosDaoLvFinishZhuanSheng& ask, TocDaoLvFinishZhuanSheng&) {
  CharTotalData& partner = PartnerOf(visit, visit.player.props->ZhuanshengCharacterId);
  CharMainData& main = *partner.mainData;
  const bool areTasksDone = HasDone(visit.player, RebirthTasks(main.configID, main.zhuanshengLv));
  const bool usesCard = ask.extraType == RebirthBy::Card;
  if (!areTasksDone && !usesCard) throw Refusal{RET_TASK_UNFINISH};
  if (areTasksDone && usesCard) throw Refusal{RET_FAIL};  // he doesn't need the card
  if (usesCard) visit.Take(PartnerRebirth::CardFor(main.zhuanshengLv));
  ++main.zhuanshengLv;
  if (main.daotaiProIds.empty()) {  // his first rebirth also brings him aptitudes
    const Drawn first = RandomAptitudes(visit.server.tables, main);
    main.daotaiProIds = first.ids;
    main.daotaiProNums = first.values;
  }
  SetChosen(visit, 0);  // now the player can prepare another partner's rebirth
  PushGrowth(visit, partner);
}

void Cancel(Visit& visit, const TosDaoLvCancelZhuanSheng&, TocDaoLvCancelZhuanSheng&) {
  if (visit.player.props->ZhuanshengCharacterId == 0) throw Refusal{RET_FAIL};
  visit.Pay(VQPROPTYPE_XIUWEI, PartnerRebirth::priceOfQuitting);
  SetChosen(visit, 0);
}

// A partner who was reborn once ascends, which he must do before his second rebirth.
void Ascend(Visit& visit, const TosDaoLvSpecialOP& ask, TocDaoLvSpecialOP&) {
  constexpr int32_t leastEvolution = 16;
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  const TaskInfo& task = Find(visit.player.Of<Tasks>().all, &TaskInfo::taskID,
                              PartnerRebirth::BreathTask(main.configID), RET_TASK_CANNOTFIND);
  if (main.feiShengFlag == 1 || main.zhuanshengLv != 1 || main.jinhuaLv < leastEvolution)
    throw Refusal{RET_FAIL};
  if (task.status < VQTASKSTATUS_FINISH) throw Refusal{RET_TASK_UNFINISH};
  TakeAll(visit, ToItems(PartnerRebirth::offerings));
  main.feiShengFlag = 1;
  PushGrowth(visit, partner);
}

// Prepares a test account for the ascension of partners: it has the items, and has done the tasks.
void PrepareAscension(const CsvManager& tables, Player& player) {
  for (const auto& [id, count] : PartnerRebirth::offerings) EnsureOwned(tables, player, id, count);
  for (const CharTotalData& partner : player.chars) {
    if (partner.mainData->zhuanshengLv != 1) continue;  // only those reborn once can ascend
    const int32_t taskBefore = PartnerRebirth::BreathTask(partner.mainData->configID);
    for (TaskInfo& task : player.Of<Tasks>().all)
      if (task.taskID == taskBefore) task.status = VQTASKSTATUS_FINISH;
  }
}

}  // namespace

void AnswerRebirth(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress == Progress::End) PrepareAscension(server.tables, player);  // a test account
  });
  server.On(Start);
  server.On(Finish);
  server.On(Cancel);
  server.On(&TosDaoLvSpecialOP::type, PartnerOp::Ascend, Ascend);
}
