#pragma once

#include "login/PhoneForm.h"

// Asks for the phone number that is bound to the account, before the player can bind another one.
class ChongZhiMiMaPanel final : public SinglePanel<ChongZhiMiMaPanel> {
 public:
  void Hide() override;

 private:
  void OnCreate() override;
  void OnTyped();
  void OnSureBtnClick();

  Input userMobile{this, "userMobile", "已绑定的手机号"};
  Group go01{this, "go01"};
  Button sureBtn{this, "sureBtn", &ChongZhiMiMaPanel::OnSureBtnClick, "获取验证码"};
  FocusMarks marks{{userMobile, go01}};
};
