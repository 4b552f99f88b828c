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

void AskToStartAgain() {
  SureDealPanel::Show("QinghaoSure", {LogicModel::Instance.Get(), StartAgain});
}

void ReturnToLogin() {
  WaitServerDataRet::Show();
  ToolManager::SaveDataExitGame(0.5f);
}

void LogOut(const Question&) {
  SureDialoguePanel::ZhuxiaoRightNow();
}

// Returns false, so that the dialog stays open until the server's reply logs the player out.
bool AskServerToLogOut() {
  SureDialoguePanel::Zhuxiao();
  return false;
}

void QuitGame(const Question&) {
  Stage::Get().Quit();
}

}  // namespace

// Registers what OK and Cancel do in each dialog. If only one is given, Cancel just closes it.
void RegisterLeaving() {
  SureDialoguePanel::AddAction("duanwangChoanglian", Reconnect, LogOut);
  SureDialoguePanel::AddAction("beiTiXiaXian", ReturnToLogin, QuitGame);
  SureDialoguePanel::AddAction("zhuxiao", AskServerToLogOut);
  SureDialoguePanel::AddAction("zhuxiaoForDuanWang", LogOut, QuitGame);
  SureDialoguePanel::AddAction("qinghao", AskToStartAgain);
}
