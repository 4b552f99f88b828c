/*
 * Shows an agreement and lets the player accept it once he has read to the end, or quit the game.
 */
#include "login/YonghuXieyiPanel.h"

#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/MessageManger.h"
#include "engine/Stage.h"
#include "player/LocalCacheData.h"

// Shows the licence (type 1) or the privacy agreement. The publisher's build (bZelphu) has its own.
void YonghuXieyiPanel::ShowType(int type) {
  const bool isLicence = type == 1;
  const std::string edition = Bootstrap::bZelphu ? "zelphu" : "brennic";
  title.SetText(isLicence ? "澜汐纪游戏许可及服务协议" : "澜汐纪游戏用户隐私协议");
  // The publisher's licence, for example, has the key "zelphuxukexieyi".
  strText.SetText(HelpText(edition + (isLicence ? "xukexieyi" : "yinsixieyi")));
  SinglePanel::Show();
  view.Begin();
}

void YonghuXieyiPanel::Hide() {
  bPreRead = true;
  SinglePanel::Hide();
}

void YonghuXieyiPanel::OnSureBtnClick() {
  if (!view.IsDone()) return MessageManger::Show("请阅读完协议");
  LocalCacheData::agreeXieyi = 1;
  // Must come before Hide, which sets bPreRead. Accepting again later therefore doesn't start the
  // SDK a second time.
  if (!bPreRead) ChannelSDK::Init();
  Hide();
}

void YonghuXieyiPanel::OnRefuseBtnClick() {
  Stage::Get().Quit();
}
