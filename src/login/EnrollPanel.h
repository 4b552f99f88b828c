/*
 * Connects the registration form to its handlers: typing and the toggle both lead to OnTyped(),
 * which decides whether sureBtn is enabled, while sureBtn and the number field share
 * OnSureBtnClick().
 */
#pragma once

#include "login/PhoneForm.h"

// The first step of a registration by phone: the player types his phone number.
class EnrollPanel final : public SinglePanel<EnrollPanel> {
 public:
  using SinglePanel::Show;
  void Show(AccoutHandleType type);

 private:
  void OnCreate() override;
  void OnTyped();
  void OnSureBtnClick();
  void OnCloseBtnClick();

  Label titleName{this, "bg/titleName"};
  Input userName{this, "form/userName", &EnrollPanel::OnSureBtnClick, "手机号"};
  Group smsnumber02{this, "form/smsnumber02"};
  Toggle agreed{this, "form/Toggle", &EnrollPanel::OnTyped, "已阅读并同意用户协议"};
  Button sureBtn{this, "form/sureBtn", &EnrollPanel::OnSureBtnClick, "获取验证码"};
  Button closeBtn{this, "closeBtn", &EnrollPanel::OnCloseBtnClick};
  FocusMarks marks{{userName, smsnumber02}};

  // Show(type) replaces this; a plain Show() keeps the value from last time.
  AccoutHandleType type = AccoutHandleType::ZhuChe;
};
