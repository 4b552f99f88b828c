// Panels that show the game's service agreement to the player. Nothing opens them yet.
#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/MessageManger.h"
#include "login/login.h"
#include "login/texts.h"
#include "ui/SinglePanel.h"

namespace {

// Shows the service agreement. The player can't close it before he has scrolled to the end.
class MainBrennicXieYiPanel final : public SinglePanel<MainBrennicXieYiPanel> {
 private:
  void UpdateShow() override;
  void OnSureBtnClick();

  Label Text_titleName{this, "#titleName"};
  Reading _scrollRect{this, "Scroll View"};
  Label Text_proText{this, "Scroll View/Viewport/#proText"};
  Button Button_sureBtn{this, "#sureBtn", &MainBrennicXieYiPanel::OnSureBtnClick, "确定"};
};

void MainBrennicXieYiPanel::UpdateShow() {
  Text_titleName.SetText("服 务 协 议");
  Text_proText.SetText(HelpText("brennicxukexieyi"));
  _scrollRect.Begin();
}

void MainBrennicXieYiPanel::OnSureBtnClick() {
  if (!_scrollRect.IsDone()) return MessageManger::Show("请先阅读完协议");
  Hide();
  ChannelSDK::ConfirmPermissions();
}

// Shows the service agreement again, so that the player can look something up.
class YongHuXieYiGamePanel final : public SinglePanel<YongHuXieYiGamePanel> {
 private:
  void UpdateShow() override;

  Label title{this, "lian01/Text"};
  Reading view{this, "Scroll View"};
  Label strText{this, "Scroll View/Viewport/proText"};
};

void YongHuXieYiGamePanel::UpdateShow() {
  title.SetText("澜汐纪游戏许可及服务协议");
  strText.SetText(HelpText(Bootstrap::bZelphu ? "zelphuxukexieyi" : "brennicxukexieyi"));
  view.Begin();
}

}  // namespace

void RegisterAgreements() {
  MyLauncher::Add<MainBrennicXieYiPanel>("MainBrennicXieYiPanel").On(Layer::Dialog);
  MyLauncher::Add<YongHuXieYiGamePanel>("YongHuXieYiGamePanel").On(Layer::Dialog);
}
