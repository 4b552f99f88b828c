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

void SetReborn(Visit& visit, int32_t charIndex) {
  visit.player.props->ZhuanshengCharacterId = charIndex;
  visit.PushProps({VQPROPTYPE_ZHUANSHENGCHARACTERID});
}

// Returns the partner whose rebirth the player prepares. There is only one at a time.
CharTotalData& Chosen(Visit& visit) {
  return PartnerOf(visit, visit.player.props->ZhuanshengCharacterId);
}

void Start(Visit& visit, const TosDaoLvStartZhuanSheng& ask, TocDaoLvStartZhuanSheng&) {
  const CharMainData& partner = *PartnerOf(visit, ask.id).mainData;
  if (visit.player.props->ZhuanshengCharacterId != 0 || !MayBeReborn(visit.player, partner))
    throw Refusal{RET_DAOLV_HAVEZHUANSHENGCHARID};
  SetReborn(visit, partner.id);
  const auto wanted = RebirthTasks(partner.configID, partner.zhuanshengLv);
  TocUpdateTask push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  for (TaskInfo& task : visit.player.Of<Tasks>().all) {
    if (!std::ranges::count(wanted, task.taskID)) continue;
    // Resets the rebirth tasks, because the player must do these tasks again for each partner.
    // Achievements aren't reset.
    if (visit.server.tables.taskData[task.taskID].type == TaskType::Zhuansheng)
      task = {.taskID = task.taskID, .status = VQTASKSTATUS_ACTIVE};
    push.tasks.push_back(task);
  }
  visit.Push(push);
}

void Finish(Visit& visit, const TosDaoLvFinishZhuanSheng& ask, TocDaoLvFinishZhuanSheng&) {
  CharTotalData& partner = Chosen(visit);
  CharMainData& main = *partner.mainData;
  const bool isDone = HasDone(visit.player, RebirthTasks(main.configID, main.zhuanshengLv));
  if ((ask.extraType == RebirthBy::Card) == isDone)  // a card takes the place of unfinished tasks
    throw Refusal{isDone ? RET_FAIL : RET_TASK_UNFINISH};
  if (!isDone) visit.Take(PartnerRebirth::CardFor(main.zhuanshengLv));
  ++main.zhuanshengLv;
  if (main.daotaiProIds.empty()) {
    Drawn first;
    DrawWomb(visit.server.tables, main, first);
    main.daotaiProIds = first.ids;
    main.daotaiProNums = first.values;
  }
  SetReborn(visit, 0);
  PushGrowth(visit, partner);
}

void Cancel(Visit& visit, const TosDaoLvCancelZhuanSheng&, TocDaoLvCancelZhuanSheng&) {
  Chosen(visit);
  visit.Pay(VQPROPTYPE_XIUWEI, PartnerRebirth::priceOfQuitting);
  SetReborn(visit, 0);
}

void Ascend(Visit& visit, const TosDaoLvSpecialOP& ask, TocDaoLvSpecialOP&) {
  constexpr int32_t leastEvolution = 16;
  CharTotalData& partner = PartnerOf(visit, ask.charIndex);
  CharMainData& main = *partner.mainData;
  const TaskInfo& task = Find(visit.player.Of<Tasks>().all, &TaskInfo::taskID,
                              PartnerRebirth::BreathTask(main.configID), RET_TASK_CANNOTFIND);
  if (main.feiShengFlag == 1 || main.zhuanshengLv != 1 || main.jinhuaLv < leastEvolution)
    throw Refusal{RET_FAIL};
  if (task.status < VQTASKSTATUS_FINISH) throw Refusal{RET_TASK_UNFINISH};
  TakeAll(visit,
          Items({std::begin(PartnerRebirth::offerings), std::end(PartnerRebirth::offerings)}));
  main.feiShengFlag = 1;
  PushGrowth(visit, partner);
}

}  // namespace

void AnswerRebirth(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress != Progress::End) return;
    for (const auto& [id, count] : PartnerRebirth::offerings) Own(server.tables, player, id, count);
    for (const CharTotalData& character : player.chars)
      for (TaskInfo& task : player.Of<Tasks>().all)
        if (character.mainData->zhuanshengLv == 1 &&
            task.taskID == PartnerRebirth::BreathTask(character.mainData->configID))
          task.status = VQTASKSTATUS_FINISH;
  });
  server.On(Start);
  server.On(Finish);
  server.On(Cancel);
  server.On(&TosDaoLvSpecialOP::type, PartnerOp::Ascend, Ascend);
}
