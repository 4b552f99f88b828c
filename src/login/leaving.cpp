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

void RegisterLeaving() {
  // A negative parama means: reconnect without asking the account service.
  SureDialoguePanel::AddAction(
      "duanwangChoanglian",
      [](const Question& about) {
        if (about.parama < 0) return Main::_instance->OnConnectedToServer();
        Model().bDaunWangChongLian = Model().bSureDialogue = true;
        WaitServerDataRet::Show();
        NetManager::_instance->PostLSLoginUpdate();
      },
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
    SureDealPanel::Show("QinghaoSure", {LogicModel::Instance.Get(), [] {
                                          const auto& lover = Player().loverData;
                                          if (lover && lover->relaTionLv >= Couple::Married)
                                            return MessageManger::Show("请先解除恋人关系");
                                          Model().CTosQingHaoChongLai().ShowWait();
                                        }});
  });
}
