#pragma once

#include "config/NetManager.h"
#include "sdk/playersgroup.h"
#include "ui/SinglePanel.h"
#include "ui/shared.h"

// Tells the player that this client is too old, and where he gets the new one.
class ClientVersionPanel final : public SinglePanel<ClientVersionPanel> {
 private:
  void UpdateShow() override;

  Button joinqqQun{this, "ways/joinqqQun/Button", JoinPlayersGroup, "加入玩家QQ群"};
  Button taptapBtn{this, "ways/taptap/Button", [] { OpenPage(NetManager::_instance->taptapUrl); },
                   "TapTap"};
  Button androidBtn{this, "ways/android/Button",
                    [] { OpenPage(NetManager::_instance->androidUrl); }, "安卓版"};
  Button iosBtn{this, "ways/ios/Button", [] { OpenPage(NetManager::_instance->iosUrl); }, "苹果版"};
};
