/*
 * Stores the consent that QidongPanel looks up on its first frame, then lets QidongPanel go on.
 */
#include "login/NewYinSiPanel.h"

#include "core/ChannelSDK.h"
#include "engine/Preferences.h"
#include "login/QidongPanel.h"

void NewYinSiPanel::OnSureBtnClick() {
  Hide();
  ChannelSDK::ConfirmPermissions();
  Preferences::Set("yinSiZhengCe", 1);
  if (QidongPanel::_instance) QidongPanel::_instance->playerStart();
}
