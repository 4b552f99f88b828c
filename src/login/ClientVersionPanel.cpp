#include "login/ClientVersionPanel.h"

#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/MessageManger.h"
#include "engine/Device.h"

void ClientVersionPanel::OnJoinqqQunClick() {
  const NetManager& net = *NetManager::_instance;
  const bool isJoined =
      ChannelSDK::JoinGroup(Bootstrap::isIphone ? net.iosqqKey : net.qqKey, net.qqUIN);
  MessageManger::Show(isJoined ? "加入成功！" : "加入失败");
}

void ClientVersionPanel::OnTaptapBtnClick() {
  Device::OpenBrowser(NetManager::_instance->taptapUrl);
}

void ClientVersionPanel::OnAndroidBtnClick() {
  Device::OpenBrowser(NetManager::_instance->androidUrl);
}

void ClientVersionPanel::OnIosBtnClick() {
  Device::OpenBrowser(NetManager::_instance->iosUrl);
}
