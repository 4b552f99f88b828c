/*
 * Holds the form that takes a new password twice. Show with a phone number and a type stores both
 * for the sure button, which later uses the type to choose between changing a forgotten password
 * and registering an account.
 */
#pragma once

#include "login/PhoneForm.h"

// Asks for a new password after the player's phone was verified.
class SetaPasswordPanel final : public SinglePanel<SetaPasswordPanel> {
 public:
  using SinglePanel::Show;
  void Show(const std::string& mobile, AccoutHandleType type);

 private:
  void OnCreate() override;
  void OnTyped();
  void OnSureBtnClick();
  void OnCloseBtnClick();

  Input userName{this, "form/userName", "密码，至少六位"};
  Input userPassword{this, "form/userPassword", &SetaPasswordPanel::OnSureBtnClick, "再次输入密码"};
  Group on01{this, "form/on01"};
  Group on02{this, "form/on02"};
  // These three marks aren't exclusive: a long enough first entry with a different second one
  // turns on both this and `differs`.
  Group isLongEnough{this, "form/showGo/01"};
  Group differs{this, "form/showGo/02"};
  Group matches{this, "form/showGo/03"};
  Button sureBtn{this, "form/sureBtn", &SetaPasswordPanel::OnSureBtnClick, "确定"};
  Button closeBtn{this, "closeBtn", &SetaPasswordPanel::OnCloseBtnClick};
  FocusMarks marks{{userName, on01}, {userPassword, on02}};

  std::string mobile;
  AccoutHandleType type = AccoutHandleType::None;
};
