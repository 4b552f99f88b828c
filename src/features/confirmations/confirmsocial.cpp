// What the player agrees to about fights, other players, his family and his palace.

#include "config/couple.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "features/confirmations/confirmations.h"
#include "player/InventoryItem.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "protocol/treasure.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr auto On = [](const char* methodName, auto sure) {
  SureDialoguePanel::AddAction(methodName, std::move(sure));
};

void AddFights() {
  On("巡查三界", [](const Question& about) { Model().CtosXunTianJingOP(0, 1, {about.parama}); });
  On("YiQiShiJie", [](const Question& about) { Model().CtosXunTianJingOP(about.parama, 4, {}); });
}

void AnswerStargazing(const Question& about, bool agrees) {
  const auto* asked = std::any_cast<TocResqInviteGuanXing>(&about.obj);
  if (!asked) return;
  Model().CTosResponseInviteGuanXing(asked->reqID, asked->type, asked->key, asked->sendKey,
                                     asked->name, asked->sendName, 0, agrees, asked->rateGuanXIng);
}

void AddFriends() {
  On("jiechushitu", [](const Question& about) {
    if (about.args.size() >= 2) {
      Model().CTosJieChuShiTu(about.args[0], about.args[1]);
    } else if (const auto& ties = Player().tocUpdateShiTuInfo; ties && ties->shifuInfo) {
      Model().CTosJieChuShiTu(Player().actorID, ties->shifuInfo->actorID);
    }
  });
  On("shituChushi", [] { Model().CTosShiTuChuShi(); });
  // What the pupil has to beat.
  On("sureshitushouling", [] {
    Model().CTosCreateShiTuBoss(true).Then(
        {LogicModel::Instance.Get(), [] { MyLauncher::Show("ShituBossPanel"); }});
  });
  SureDialoguePanel::AddInvitation("shoutuYaoqing", [](const Question& about) {
    if (const auto* asked = std::any_cast<TocShouTuRequest>(&about.obj))
      Model().CTosShouTuAnswer(asked->tudiID, asked->shifuID, true, Player().playerName,
                               ToolManager::GetUTF8Str(asked->shifuName));
  });
  SureDialoguePanel::AddInvitation(
      "GuanXingYaoQing", [](const Question& about) { AnswerStargazing(about, true); },
      [](const Question& about) { AnswerStargazing(about, false); });
}

bool IsMarried() {
  return Player().loverData && Player().GetMarryTargetID() != 0;
}

void AddMarriage() {
  SureDialoguePanel::AddInvitation("JieWeiLianRen", [](const Question& about) {
    Model().CTosAnswerMakeLoverRelation(about.parama, 1, true, 0);
  });
  SureDialoguePanel::AddInvitation("JieWeiFuQi", [](const Question& about) {
    Model().CTosAnswerMakeLoverRelation(about.args.at(0), 2, true, about.args.at(1));
  });
  On("bubanhunli", [](const Question& about) {
    Model().CTosRequestMakeLoverRelation(about.parama, 2, Player().actorID, Player().playerName, 3);
  });
  On("JieChuFuQi", [](const Question& about) { Model().CTosJieChuLoverRelation(about.parama); });

  // The lock of two hearts on the bridge.
  On("tongxinsuo", [] {
    if (!IsMarried()) return false;
    Model().CTosRequestGuaTongXinSuo(Player().mapID, Player().GetMarryTargetID(),
                                     Player().playerName);
    return true;
  });
  const auto answerLock = [](bool agrees) {
    if (!IsMarried()) return false;
    Model().CTosAnswerGuaTongXinSuo(Player().mapID, Player().GetMarryTargetID(), agrees,
                                    Player().playerName, "");
    return true;
  };
  SureDialoguePanel::AddInvitation(
      "qingqiuguatongxinsuo", [=] { return answerLock(true); }, [=](auto&) { answerLock(false); });

  // What a couple does together: one asks, the other one answers.
  for (const char* key : {"fuqizhili", "shuangxiu"})
    On(key, [](const Question& about) {
      if (!IsMarried()) return false;
      Model().CTosRequestStartFuQiShiWu(Player().GetMarryTargetID(), about.parama,
                                        Player().playerName);
      return true;
    });
  const auto answerPlan = [](const Question& about, bool agrees) {
    if (!IsMarried()) return false;
    Model().CTosAnswerStartFuQiShiWu(Player().GetMarryTargetID(), about.parama, Player().playerName,
                                     agrees);
    return true;
  };
  for (const char* key : {"qingqiufuqizhili", "qingqiuyouwan", "qingqiuyinshi", "qingqiushuangxiu"})
    SureDialoguePanel::AddInvitation(
        key, [=](const Question& about) { return answerPlan(about, true); },
        [=](const Question& about) { answerPlan(about, false); });
  On("jieshuyouwan", [] {
    const auto& lover = Player().loverData;
    if (!lover || lover->fuQiShiwuID <= 0) return false;
    Model().CTosCancelFuQiShiWu(lover->fuQiShiwuID, Player().GetMarryTargetID(),
                                Player().playerName);
    return true;
  });
}

void AddBirth() {
  const auto askPhysician = [](int what) {
    if (!IsMarried()) return Refuse("没有结婚");
    Model().CTosHuaiYunShenQiCheck(what);
    return true;
  };
  for (const char* key : {"wang", "wen", "shenyiwen", "qie"})
    On(key, [=](const Question& about) { return askPhysician(about.parama); });
  On("wenpo", [=] { return askPhysician(4); });

  const auto pregnancy = []() -> const HuaiYunInfo* {
    const auto& lover = Player().loverData;
    return lover && lover->huaiYunInfo ? &*lover->huaiYunInfo : nullptr;
  };
  On("shengchan", [=] {
    const HuaiYunInfo* now = pregnancy();
    if (!now) return;
    if (Main::_instance->GetCurrentTime() < now->huaiYunTime + 3600)
      return MessageManger::Show("还没到生产时间");
    Model().CTosHuaiYunShengChanAction(true, "");
  });
  for (const char* key : {"maojing", "reshui", "ganlushui", "zaohuadan"})
    On(key, [=](const Question& about) {
      const HuaiYunInfo* now = pregnancy();
      if (!now || now->shengChanActionIndex + 1 > 10) return;
      const auto& step = Tables().huaiyunActionData[now->shengChanActionIndex + 1];
      Model().CTosHuaiYunPeiChan(step.manAction == about.parama);
    });
  On("fuqiBoss", [] {
    const int roses = Player().ComputeInventoryNum(221, &Player().daojuItemList);
    return roses > 9 || Refuse("玫瑰花不足，无法够买");
  });
}

void AddHome() {
  On("FangQiQiYu", [](const Question& about) {
    if (about.args.size() == 2) Model().CtosBuildingOP(5, about.args[1], 0, {1, about.args[0]});
  });
  On("PanTaoQiYu", [](const Question& about) { Model().CtosBuildingOP(5, about.parama, 0, {0}); });
}

}  // namespace

void AddSocialConfirmations() {
  AddFights();
  AddFriends();
  AddMarriage();
  AddBirth();
  AddHome();
}
