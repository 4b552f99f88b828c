/*
 * Shows a download button only if NetManager has an address for it. Switching its parent hides the
 * whole entry.
 */
#include "login/ClientVersionPanel.h"

void ClientVersionPanel::UpdateShow() {
  const NetManager& net = *NetManager::_instance;
  for (const auto& [button, address] : {std::pair{&taptapBtn, &net.taptapUrl},
                                        {&androidBtn, &net.androidUrl},
                                        {&iosBtn, &net.iosUrl}})
    button->Object().Parent()->SetActive(!address->empty());
}
