#pragma once

#include "ui/SinglePanel.h"

// Tells the player that this client is too old, and where he gets the new one.
class ClientVersionPanel final : public SinglePanel<ClientVersionPanel> {
 private:
  void UpdateShow() override;
  void OnJoinqqQunClick();
  void OnTaptapBtnClick();
  void OnAndroidBtnClick();
  void OnIosBtnClick();

  Button joinqqQun{this, "ways/joinqqQun/Button", &ClientVersionPanel::OnJoinqqQunClick,
                   "加入玩家QQ群"};
  Button taptapBtn{this, "ways/taptap/Button", &ClientVersionPanel::OnTaptapBtnClick, "TapTap"};
  Button androidBtn{this, "ways/android/Button", &ClientVersionPanel::OnAndroidBtnClick, "安卓版"};
  Button iosBtn{this, "ways/ios/Button", &ClientVersionPanel::OnIosBtnClick, "苹果版"};
};
