// The dialogs that ask the player whether to reconnect, and whether to leave the game.

#include "config/NetManager.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "core/WaitServerDataRet.h"
#include "engine/Stage.h"
#include "login/login.h"
#include "protocol/kinds.h"
#include "protocol/marriage.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

void Reconnect(const Question& about) {
  const bool needsNoLogin = about.parama < 0;  // at the account service
  if (needsNoLogin) return Main::_instance->OnConnectedToServer();
  Model().bDaunWangChongLian = Model().bSureDialogue = true;
  WaitServerDataRet::Show();
  NetManager::_instance->PostLSLoginUpdate();
}

// Asks the server to reset the account. After that, the game quits.
void StartAgain() {
  const auto& lover = Player().loverData;
  if (lover && lover->relaTionLv >= Couple::Married) return MessageManger::Show("请先解除恋人关系");
  Model().CTosQingHaoChongLai().ShowWait();
}

}  // namespace

void RegisterLeaving() {
  SureDialoguePanel::AddAction("duanwangChoanglian", Reconnect,
                               [](auto&) { SureDialoguePanel::ZhuxiaoRightNow(); });
  const auto quit = [](auto&) { Stage::Get().Quit(); };
  SureDialoguePanel::AddAction(
      "beiTiXiaXian",
      [] {
        WaitServerDataRet::Show();
        ToolManager::SaveDataExitGame(0.5f);
      },
      quit);
  SureDialoguePanel::AddAction("zhuxiao", [] {
    SureDialoguePanel::Zhuxiao();
    return false;  // the server's reply logs the player out
  });
  SureDialoguePanel::AddAction(
      "zhuxiaoForDuanWang", [] { SureDialoguePanel::ZhuxiaoRightNow(); }, quit);
  SureDialoguePanel::AddAction("qinghao", [] {
    SureDealPanel::Show("QinghaoSure", {LogicModel::Instance.Get(), StartAgain});
  });
}
