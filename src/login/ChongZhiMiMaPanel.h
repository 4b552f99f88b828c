#pragma once

#include "login/PhoneForm.h"

// Asks for the account's present phone number before the player binds another one.
class ChongZhiMiMaPanel final : public SinglePanel<ChongZhiMiMaPanel> {
 public:
  void Hide() override;

 private:
  void OnCreate() override;
  void OnTyped();
  void OnSureBtnClick();

  Input userMobile{this, "userMobile", &ChongZhiMiMaPanel::OnSureBtnClick, "已绑定的手机号"};
  Group go01{this, "go01"};
  Button sureBtn{this, "sureBtn", &ChongZhiMiMaPanel::OnSureBtnClick, "获取验证码"};
  FocusMarks marks{{userMobile, go01}};
};
