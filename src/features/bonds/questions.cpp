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

// Registers what the OK button does in the dialog with this name.
constexpr auto OnOk = [](const char* methodName, auto sure) {
  SureDialoguePanel::AddAction(methodName, std::move(sure));
};

// Returns a function for a button that does something with the player's lover. If they have parted
// while the dialog was open, the function does nothing, and the dialog stays open.
constexpr auto WithLover = [](auto action) {
  return [=](const Question& about) {
    const bool hasLover = Couple::LoverID() != 0;
    if (hasLover) action(about);
    return hasLover;
  };
};

// Another player invites this one to watch the stars. The answer contains both names, because the
// panel for stargazing shows them to both players. The server itself fills in the player's sex.
void AddStargazing() {
  const auto answer = [](bool agrees) {
    return [=](const Question& about) {
      if (const auto* asked = std::any_cast<TocResqInviteGuanXing>(&about.obj))
        Model().CTosResponseInviteGuanXing(asked->reqID, asked->type, Player().actorKey(),
                                           asked->sendKey, Player().playerName, asked->sendName,
                                           /*sex=*/0, agrees, asked->rateGuanXIng);
    };
  };
  SureDialoguePanel::AddInvitation("GuanXingYaoQing", answer(true), answer(false));
}

// Registers what happens when the player answers a question about his master or a pupil.
void AddSchool() {
  OnOk("jiechushitu", [](const Question& about) {
    if (about.args.size() >= 2) {  // a master dismisses a pupil
      const int pupil = about.args[0], master = about.args[1];
      Model().CTosJieChuShiTu(pupil, master);
    } else if (HasMaster()) {  // a pupil leaves his master
      Model().CTosJieChuShiTu(Player().actorID, MasterID());
    }
  });
  OnOk("shituChushi", [] { Model().CTosShiTuChuShi(); });
  OnOk("sureshitushouling", RaiseGraduationBoss);
  SureDialoguePanel::AddInvitation("shoutuYaoqing", [](const Question& about) {
    if (const auto* asked = std::any_cast<TocShouTuRequest>(&about.obj))
      Model().CTosShouTuAnswer(asked->tudiID, asked->shifuID, /*bAgree=*/true, Player().playerName,
                               ToolManager::GetUTF8Str(asked->shifuName));
  });
}

// Registers what happens when the player agrees to love, to marry, to hold a grand wedding later
// (bubanhunli), or to part (JieChuFuQi). `parama` is the id of the other one.
void AddProposals() {
  SureDialoguePanel::AddInvitation("JieWeiLianRen", [](const Question& about) {
    Model().CTosAnswerMakeLoverRelation(about.parama, ToLove, /*bAgree=*/true, NoWedding);
  });
  SureDialoguePanel::AddInvitation("JieWeiFuQi", [](const Question& about) {
    const int asker = about.args.at(0), wedding = about.args.at(1);
    Model().CTosAnswerMakeLoverRelation(asker, ToMarry, /*bAgree=*/true, wedding);
  });
  OnOk("bubanhunli", [](const Question& about) {
    Model().CTosRequestMakeLoverRelation(about.parama, ToMarry, Player().actorID,
                                         Player().playerName, HeldLater);
  });
  OnOk("JieChuFuQi", [](const Question& about) { Model().CTosJieChuLoverRelation(about.parama); });
}

// Couples hang up a padlock to show their love. The player asks his lover to do so, or answers the
// lover's question. Nobody can write words on a padlock yet.
void AddPadlocks() {
  OnOk("tongxinsuo", WithLover([](const Question&) {
         Model().CTosRequestGuaTongXinSuo(Player().mapID, Couple::LoverID(), Player().playerName);
       }));
  const auto answer = [](bool agrees) {
    return WithLover([=](const Question&) {
      Model().CTosAnswerGuaTongXinSuo(Player().mapID, Couple::LoverID(), agrees,
                                      Player().playerName, /*word=*/"");
    });
  };
  SureDialoguePanel::AddInvitation("qingqiuguatongxinsuo", answer(true), answer(false));
}

// The player invites his lover, for example to an outing, or answers the lover's invitation. He can
// also end what they are doing together. `parama` is the id of the activity.
void AddActivities() {
  const auto invite = WithLover([](const Question& about) {
    Model().CTosRequestStartFuQiShiWu(Couple::LoverID(), about.parama, Player().playerName);
  });
  for (const char* key : {"fuqizhili", "shuangxiu"}) OnOk(key, invite);
  const auto answer = [](bool agrees) {
    return WithLover([=](const Question& about) {
      Model().CTosAnswerStartFuQiShiWu(Couple::LoverID(), about.parama, Player().playerName,
                                       agrees);
    });
  };
  for (const char* key : {"qingqiufuqizhili", "qingqiuyouwan", "qingqiuyinshi", "qingqiushuangxiu"})
    SureDialoguePanel::AddInvitation(key, answer(true), answer(false));
  OnOk("jieshuyouwan", [] {
    const auto& bond = Player().loverData;
    if (!bond || bond->fuQiShiwuID <= 0)  // the activity has ended while the dialog was open
      return MessageManger::Show("没有进行事务");
    Model().CTosCancelFuQiShiWu(bond->fuQiShiwuID, Couple::LoverID(), Player().playerName);
  });
}

// Registers what happens when the player agrees to pay the doctor or the midwife (wenpo).
void AddDoctorAndMidwife() {
  const auto askPhysician = [](int what) {
    if (!Couple::LoverID()) return Refuse("没有结婚");
    Model().CTosHuaiYunShenQiCheck(what);
    return true;
  };
  // The doctor looks, listens, asks and feels the pulse. The question says which of it (parama).
  for (const char* key : {"wang", "wen", "shenyiwen", "qie"})
    OnOk(key, [=](const Question& about) { return askPhysician(about.parama); });
  OnOk("wenpo", [=] { return askPhysician(Examination::Midwife); });
}

void BeginBirth() {
  const HuaiYunInfo* now = Couple::Pregnancy();
  if (!now) return;
  if (Main::_instance->GetCurrentTime() < now->huaiYunTime + secondsWithChild)
    return MessageManger::Show("还没到生产时间");
  // Only the later steps of the birth can fail. The server names the child.
  Model().CTosHuaiYunShengChanAction(/*bSuccess=*/true, /*childName=*/"");
}

// The husband hands his wife a gift. The server hears whether it is the one that she needs now.
void HelpWithGift(const Question& gift) {
  const HuaiYunInfo* now = Couple::Pregnancy();
  if (!now || now->shengChanActionIndex < 0) return;  // the birth hasn't begun
  // The table counts the steps from 1.
  if (const auto* step = Tables().huaiyunActionData.Find(now->shengChanActionIndex + 1))
    Model().CTosHuaiYunPeiChan(step->manAction == gift.parama);
}

void AddBirth() {
  OnOk("shengchan", BeginBirth);
  for (const char* key : {"maojing", "reshui", "ganlushui", "zaohuadan"}) OnOk(key, HelpWithGift);
}

bool CheckRosesForBoss() {
  constexpr int leastRoses = 10;
  const int roses = Player().ComputeInventoryNum(Goods::rose, &Player().daojuItemList);
  return roses >= leastRoses || Refuse("玫瑰花不足，无法够买");
}

}  // namespace

// Registers what happens when the player confirms a dialog about his pupils, lover or child.
void AddBondQuestions() {
  AddStargazing();
  AddSchool();
  AddProposals();
  AddPadlocks();
  AddActivities();
  AddDoctorAndMidwife();
  AddBirth();
  // Nobody can buy fights against the couple's boss yet, so OK only checks whether he could pay.
  OnOk("fuqiBoss", CheckRosesForBoss);
}
