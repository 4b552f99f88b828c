#include "login/ClientVersionPanel.h"

#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "core/ChannelSDK.h"
#include "core/MessageManger.h"
#include "ui/shared.h"

void ClientVersionPanel::UpdateShow() {
  const NetManager& net = *NetManager::_instance;
  for (const auto& [button, address] : {std::pair{&taptapBtn, &net.taptapUrl},
                                        {&androidBtn, &net.androidUrl},
                                        {&iosBtn, &net.iosUrl}})
    button->Object().Parent()->SetActive(!address->empty());
}

void ClientVersionPanel::OnJoinqqQunClick() {
  const NetManager& net = *NetManager::_instance;
  const bool isJoined =
      ChannelSDK::JoinGroup(Bootstrap::isIphone ? net.iosqqKey : net.qqKey, net.qqUIN);
  MessageManger::Show(isJoined ? "加入成功！" : "加入失败");
}

void ClientVersionPanel::OnTaptapBtnClick() {
  OpenPage(NetManager::_instance->taptapUrl);
}

void ClientVersionPanel::OnAndroidBtnClick() {
  OpenPage(NetManager::_instance->androidUrl);
}

void ClientVersionPanel::OnIosBtnClick() {
  OpenPage(NetManager::_instance->iosUrl);
}
