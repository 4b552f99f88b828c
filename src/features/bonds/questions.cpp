// What happens when the player answers confirm dialogs about his master, his pupils or his lover.

#include "config/couple.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "features/bonds/bonds.h"
#include "features/bonds/couple.h"
#include "features/bonds/shitu.h"
#include "protocol/friends.h"
#include "protocol/kinds.h"
#include "protocol/marriage.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "rules/birth.h"
#include "rules/goods.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using namespace Wooing;

namespace {

constexpr auto On = [](const char* methodName, auto sure) {
  SureDialoguePanel::AddAction(methodName, std::move(sure));
};

// Answers a player who has invited this one to watch the stars.
void AnswerStargazing(const Question& about, bool agrees) {
  const auto* asked = std::any_cast<TocResqInviteGuanXing>(&about.obj);
  if (!asked) return;
  // The answer contains both names, because the panel for stargazing shows them to both players.
  Model().CTosResponseInviteGuanXing(asked->reqID, asked->type, Player().actorKey(), asked->sendKey,
                                     Player().playerName, asked->sendName, /*sex=*/0, agrees,
                                     asked->rateGuanXIng);
}

// Registers what happens when the player answers a question about his school, or an invitation.
void AddSchool() {
  // A master dismisses the pupil in `args`. Without them, a pupil leaves his master.
  On("jiechushitu", [](const Question& about) {
    if (about.args.size() >= 2) {
      Model().CTosJieChuShiTu(about.args[0], about.args[1]);
    } else if (const auto& ties = Player().tocUpdateShiTuInfo; ties && ties->shifuInfo) {
      Model().CTosJieChuShiTu(Player().actorID, ties->shifuInfo->actorID);
    }
  });
  On("shituChushi", [] { Model().CTosShiTuChuShi(); });
  On("sureshitushouling", RaiseGraduationBoss);
  SureDialoguePanel::AddInvitation("shoutuYaoqing", [](const Question& about) {
    if (const auto* asked = std::any_cast<TocShouTuRequest>(&about.obj))
      Model().CTosShouTuAnswer(asked->tudiID, asked->shifuID, /*bAgree=*/true, Player().playerName,
                               ToolManager::GetUTF8Str(asked->shifuName));
  });
  SureDialoguePanel::AddInvitation(
      "GuanXingYaoQing", [](const Question& about) { AnswerStargazing(about, /*agrees=*/true); },
      [](const Question& about) { AnswerStargazing(about, /*agrees=*/false); });
}

bool HasLover() {
  return Couple::LoverID() != 0;
}

// Registers what happens when the player agrees to love, to marry, to hold a grand wedding later
// (bubanhunli), or to part (JieChuFuQi).
void AddProposals() {
  SureDialoguePanel::AddInvitation("JieWeiLianRen", [](const Question& about) {
    Model().CTosAnswerMakeLoverRelation(about.parama, ToLove, /*bAgree=*/true, NoWedding);
  });
  SureDialoguePanel::AddInvitation("JieWeiFuQi", [](const Question& about) {
    Model().CTosAnswerMakeLoverRelation(about.args.at(0), ToMarry, /*bAgree=*/true,
                                        about.args.at(1));
  });
  On("bubanhunli", [](const Question& about) {
    Model().CTosRequestMakeLoverRelation(about.parama, ToMarry, Player().actorID,
                                         Player().playerName, HeldLater);
  });
  On("JieChuFuQi", [](const Question& about) { Model().CTosJieChuLoverRelation(about.parama); });
}

// Couples hang up a padlock to show their love. One of them asks the other.
void AddPadlocks() {
  On("tongxinsuo", [] {
    if (!HasLover()) return false;
    Model().CTosRequestGuaTongXinSuo(Player().mapID, Couple::LoverID(), Player().playerName);
    return true;
  });
  const auto answerLock = [](bool agrees) {
    if (!HasLover()) return false;
    Model().CTosAnswerGuaTongXinSuo(Player().mapID, Couple::LoverID(), agrees, Player().playerName,
                                    /*word=*/"");
    return true;
  };
  SureDialoguePanel::AddInvitation(
      "qingqiuguatongxinsuo", [=] { return answerLock(true); }, [=](auto&) { answerLock(false); });
}

// A player invites his lover, for example to an outing, which begins when the lover agrees.
void AddActivities() {
  for (const char* key : {"fuqizhili", "shuangxiu"})
    On(key, [](const Question& about) {
      if (!HasLover()) return false;
      Model().CTosRequestStartFuQiShiWu(Couple::LoverID(), about.parama, Player().playerName);
      return true;
    });
  const auto answerPlan = [](const Question& about, bool agrees) {
    if (!HasLover()) return false;
    Model().CTosAnswerStartFuQiShiWu(Couple::LoverID(), about.parama, Player().playerName, agrees);
    return true;
  };
  for (const char* key : {"qingqiufuqizhili", "qingqiuyouwan", "qingqiuyinshi", "qingqiushuangxiu"})
    SureDialoguePanel::AddInvitation(
        key, [=](const Question& about) { return answerPlan(about, true); },
        [=](const Question& about) { answerPlan(about, false); });
  On("jieshuyouwan", [] {
    const auto& bond = Player().loverData;
    if (!bond || bond->fuQiShiwuID <= 0)  // the activity has ended while the dialog was open
      return MessageManger::Show("没有进行事务");
    Model().CTosCancelFuQiShiWu(bond->fuQiShiwuID, Couple::LoverID(), Player().playerName);
  });
}

// Registers what happens when the player agrees to pay the doctor or the midwife (wenpo).
void AddDoctorAndMidwife() {
  const auto askPhysician = [](int what) {
    if (!HasLover()) return Refuse("没有结婚");
    Model().CTosHuaiYunShenQiCheck(what);
    return true;
  };
  // The doctor looks, listens, asks and feels the pulse. The question says which of it (parama).
  for (const char* key : {"wang", "wen", "shenyiwen", "qie"})
    On(key, [=](const Question& about) { return askPhysician(about.parama); });
  On("wenpo", [=] { return askPhysician(Examination::Midwife); });
}

// Registers what happens when the wife begins the birth, and when the husband helps her.
void AddBirth() {
  On("shengchan", [] {
    const HuaiYunInfo* now = Couple::Pregnancy();
    if (!now) return;
    if (Main::_instance->GetCurrentTime() < now->huaiYunTime + secondsWithChild)
      return MessageManger::Show("还没到生产时间");
    Model().CTosHuaiYunShengChanAction(/*bSuccess=*/true, /*childName=*/"");
  });
  // The husband hands his wife a gift. The server hears whether it is the one that she needs now.
  for (const char* key : {"maojing", "reshui", "ganlushui", "zaohuadan"})
    On(key, [](const Question& gift) {
      const HuaiYunInfo* now = Couple::Pregnancy();
      if (!now || now->shengChanActionIndex < 0) return;  // the birth hasn't begun
      // The table counts the steps from 1.
      if (const auto* step = Tables().huaiyunActionData.Find(now->shengChanActionIndex + 1))
        Model().CTosHuaiYunPeiChan(step->manAction == gift.parama);
    });
}

}  // namespace

// Registers what happens when the player confirms a dialog about his pupils, lover or child.
void AddBondQuestions() {
  AddSchool();
  AddProposals();
  AddPadlocks();
  AddActivities();
  AddDoctorAndMidwife();
  AddBirth();
  // Nothing opens this dialog yet, so the check is all there is.
  On("fuqiBoss", [] {
    constexpr int leastRoses = 10;
    const int roses = Player().ComputeInventoryNum(Goods::rose, &Player().daojuItemList);
    return roses >= leastRoses || Refuse("玫瑰花不足，无法够买");
  });
}
