#include "ui/shared.h"

#include "core/MessageManger.h"
#include "engine/Device.h"
#include "ui/CommonDutiaoManager.h"
#include "ui/FlyText.h"
#include "ui/HelpPanel.h"
#include "ui/ScumbleUI.h"
#include "ui/SpriteAnimation.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/TipsTanKuangPanel.h"
#include "ui/ZRController.h"

void OpenPage(const std::string& address) {
  if (!Device::OpenBrowser(address)) MessageManger::Show("无法打开浏览器");
}

namespace {

// Sets what OK does in some confirm dialogs, by their keys. Without an entry for its key, OK only
// logs an error, and the dialog stays open.
void RegisterConfirmActions() {
  for (const char* key : {"Action", "CheckLoginAction", "Escape", "isbind"})
    SureDialoguePanel::AddAction(key, [](const Question& about) { about.action(); });
  // Nothing in the game opens these dialogs yet. OK only closes them.
  for (const char* key : {"lianhuaDazao", "xianji", "qifu", "xuyuan", "dujie", "feisheng",
                          "linggenhuaxing", "xianyuan"})
    SureDialoguePanel::AddAction(key, [] {});
  SureDialoguePanel::AddAction("ZhidianDuihuan", [] { MessageManger::Show("正在开发中！"); });
  SureDialoguePanel::AddAction(
      "keju", [] { MessageManger::Show("功能正在准备中，完成奇遇可得新科状元称号"); });
}

}  // namespace

// Registers the dialogs and widgets that all features use. Call it before anything is shown.
void RegisterShared() {
  RegisterToasts();
  RegisterOverlays();
  RegisterOptions();
  RegisterQuantityDialog();
  MyLauncher::Add<SureDialoguePanel>("SureDialoguePanel").On(Layer::Question);
  RegisterConfirmActions();
  MyLauncher::Add<TipsTanKuangPanel>("TipsTanKuangPanel").On(Layer::Alert);
  MyLauncher::Add<HelpPanel>("HelpPanel", "帮助");
  MyLauncher::Add<SureDealPanel>("SureDealPanel");
  MyLauncher::Add<CommonDutiaoManager>("DutiaoController");

  AddFlyText();
  AddScumbleUI();
  AddSpriteAnimation();
  AddZRController();
}
