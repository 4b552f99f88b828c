#include "login/NewYinSiPanel.h"

#include "core/ChannelSDK.h"
#include "engine/Preferences.h"
#include "engine/Stage.h"
#include "login/QidongPanel.h"
#include "login/XieYiPanel.h"

void NewYinSiPanel::OnSureBtnClick() {
  Hide();
  ChannelSDK::ConfirmPermissions();
  Preferences::Set("yinSiZhengCe", 1);
  if (QidongPanel::_instance) QidongPanel::_instance->playerStart();
}

void NewYinSiPanel::OnCacheBtnClick() {
  Stage::Get().Quit();
}

void NewYinSiPanel::OnProTextClick(int type) {
  XieYiPanel::Instance().ShowType(type);
}
