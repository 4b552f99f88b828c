#include "login/ClientVersionPanel.h"

#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "sdk/playersgroup.h"
#include "ui/shared.h"

void ClientVersionPanel::UpdateShow() {
  const NetManager& net = *NetManager::_instance;
  for (const auto& [button, address] : {std::pair{&taptapBtn, &net.taptapUrl},
                                        {&androidBtn, &net.androidUrl},
                                        {&iosBtn, &net.iosUrl}})
    button->Object().Parent()->SetActive(!address->empty());
}

void ClientVersionPanel::OnJoinqqQunClick() {
  JoinPlayersGroup();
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
