/*
 * Holds the form for a real name and an identity number, which are sent through SMSSendPanel. Show
 * keeps a callback, and Hide calls it whichever way the form closes.
 */
#pragma once

#include "login/PhoneForm.h"

// Asks for the player's legal name and identity number, which the law requires.
class ShiMingRenZhengPanel final : public SinglePanel<ShiMingRenZhengPanel> {
 public:
  void Show() override { Show(Callback<>()); }
  void Show(Callback<> closeaction);
  // Calls `closeaction` only while the panel is shown, so hiding it again doesn't call it twice.
  void Hide() override;

 private:
  void OnCreate() override;
  void OnTyped();
  void OnSureBtnClick();
  void OnNextBtnClick();
  void OnReshimingBtnClick();

  Input userName{this, "form/userName", "姓名"};
  Group on01{this, "form/on01"};
  Input password{this, "form/password", &ShiMingRenZhengPanel::OnSureBtnClick, "身份证号"};
  Group on02{this, "form/on02"};
  Button sureBtn{this, "form/sureBtn", &ShiMingRenZhengPanel::OnSureBtnClick, "认证"};
  Button nextBtn{this, "form/nextBtn", &ShiMingRenZhengPanel::OnNextBtnClick, "稍后认证"};
  // Active only if reShiMing was set when the form opened.
  Button reshimingBtn{this, "form/reshimingBtn", &ShiMingRenZhengPanel::OnReshimingBtnClick,
                      "重新提交"};
  FocusMarks marks{{userName, on01}, {password, on02}};

  Callback<> closeaction;
};
