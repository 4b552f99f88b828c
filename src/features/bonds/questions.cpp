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

// Registers what happens when the player accepts (OK) or declines (Cancel) somebody's invitation.
constexpr auto OnAnswer = [](const char* methodName, auto answer) {
  SureDialoguePanel::AddInvitation(
      methodName, [=](const Question& about) { return answer(about, /*agrees=*/true); },
      [=](const Question& about) { answer(about, /*agrees=*/false); });
};

// The player answers an invitation to watch the stars. The server itself fills in his sex.
void AddStargazing() {
  OnAnswer("GuanXingYaoQing", [](const Question& about, bool agrees) {
    if (const auto* asked = std::any_cast<TocResqInviteGuanXing>(&about.obj))
      Model().CTosResponseInviteGuanXing(asked->reqID, asked->type, Player().actorKey(),
                                         asked->sendKey, Player().playerName, asked->sendName,
                                         /*sex=*/0, agrees, asked->rateGuanXIng);
  });
}

// Registers what happens when the player answers a question about his master or a pupil.
void AddSchool() {
  OnOk("jiechushitu", [](const Question& about) {
    if (about.args.size() >= 2) {  // a master dismisses a pupil
      const int pupil = about.args[0], master = about.args[1];
      Model().CTosJieChuShiTu(pupil, master);
    } else if (const auto school = SchoolOfPlayer(); school && school->shifuInfo) {
      const int master = school->shifuInfo->actorID;  // the player leaves him
      Model().CTosJieChuShiTu(Player().actorID, master);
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

// Registers the dialogs with which players become lovers, marry and part.
void AddProposals() {
  // The player accepts another one's love, or his proposal of marriage with a kind of wedding.
  SureDialoguePanel::AddInvitation("JieWeiLianRen", [](const Question& about) {
    const int asker = about.parama;
    Model().CTosAnswerMakeLoverRelation(asker, ToLove, /*bAgree=*/true, NoWedding);
  });
  SureDialoguePanel::AddInvitation("JieWeiFuQi", [](const Question& about) {
    const int asker = about.args.at(0), wedding = about.args.at(1);
    Model().CTosAnswerMakeLoverRelation(asker, ToMarry, /*bAgree=*/true, wedding);
  });
  // The player proposes a grand wedding to his lover (`parama`) after a simple one, or leaves him.
  OnOk("bubanhunli", [](const Question& about) {
    Model().CTosRequestMakeLoverRelation(about.parama, ToMarry, Player().actorID,
                                         Player().playerName, HeldLater);
  });
  OnOk("JieChuFuQi", [](const Question& about) { Model().CTosJieChuLoverRelation(about.parama); });
}

// Couples hang up a padlock to show their love. One of them asks, and the other one answers.
void AddPadlocks() {
  OnOk("tongxinsuo", [] {
    if (!Couple::LoverID()) return false;  // they have parted, so the dialog stays open
    Model().CTosRequestGuaTongXinSuo(Player().mapID, Couple::LoverID(), Player().playerName);
    return true;
  });
  OnAnswer("qingqiuguatongxinsuo", [](const Question&, bool agrees) {
    if (!Couple::LoverID()) return false;
    Model().CTosAnswerGuaTongXinSuo(Player().mapID, Couple::LoverID(), agrees, Player().playerName,
                                    /*word=*/"");  // nobody can write on a padlock yet
    return true;
  });
}

// Registers the dialogs about what a couple can do together: the wedding night (fuqizhili), sweet
// talk (shuangxiu), outings (youwan) and poems (yinshi). `parama` is the id of the activity.
void AddActivities() {
  // The player invites his lover. To outings and poems he does so without a dialog.
  const auto invite = [](const Question& about) {
    if (!Couple::LoverID()) return false;  // they have parted, so the dialog stays open
    Model().CTosRequestStartFuQiShiWu(Couple::LoverID(), about.parama, Player().playerName);
    return true;
  };
  for (const char* key : {"fuqizhili", "shuangxiu"}) OnOk(key, invite);
  // The player answers his lover's invitation.
  const auto answer = [](const Question& about, bool agrees) {
    if (!Couple::LoverID()) return false;
    Model().CTosAnswerStartFuQiShiWu(Couple::LoverID(), about.parama, Player().playerName, agrees);
    return true;
  };
  for (const char* key : {"qingqiufuqizhili", "qingqiushuangxiu", "qingqiuyouwan", "qingqiuyinshi"})
    OnAnswer(key, answer);
  // The player ends an outing or a poem before its time is over.
  OnOk("jieshuyouwan", [] {
    const auto& bond = Player().loverData;
    if (!bond || bond->fuQiShiwuID <= 0)  // it has ended while the dialog was open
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

// Registers the dialog that offers a fight against the couple's boss for roses. Nobody can buy one
// yet: OK closes the dialog, or a toast tells the player that he hasn't enough roses.
void AddCoupleBoss() {
  OnOk("fuqiBoss", [] {
    constexpr int price = 10;
    const int roses = Player().ComputeInventoryNum(Goods::rose, &Player().daojuItemList);
    return roses >= price || Refuse("玫瑰花不足，无法够买");
  });
}

}  // namespace

// Registers what OK and Cancel do in all dialogs about the player's master, pupils and lover.
void AddBondQuestions() {
  AddStargazing();
  AddSchool();
  AddProposals();
  AddPadlocks();
  AddActivities();
  AddDoctorAndMidwife();
  AddBirth();
  AddCoupleBoss();
}
