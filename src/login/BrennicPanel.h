/*
 * Declares the form for logging in with a name and a password, with buttons for the other ways. A
 * change of either input leads to OnTyped, which enables sureBtn only if both texts are long
 * enough. CheckSdkLogin runs whenever the panel is enabled and picks the buttons in methods.
 */
#pragma once

#include "login/PhoneForm.h"

// Logs in with an account of this game, not of an app store.
class BrennicPanel final : public SinglePanel<BrennicPanel> {
 public:
  void Hide() override;  // back to the login screen
  // Also calls OnTyped, so that sureBtn fits the new texts.
  void SetData(const std::string& userName, const std::string& password);
  void FillIn();  // fills in the account that was saved on this device
  void CheckSdkLogin();
  void OnLogonClick();

 private:
  void OnCreate() override;
  void OnEnable() override { CheckSdkLogin(); }
  void OnTyped();
  void OnShowTogChange(bool on);
  void OnDeleBtnClick();
  void OnForgetBtnClick();
  void OnQqLoginBtnClick();
  void OnWxLoginBtnClick();
  void OnXieyiClick(int type);

  Input userName{this, "input/userName", "账号或手机号"};
  Group on01{this, "input/on01"};
  Button deleBtn{this, "input/deleBtn", &BrennicPanel::OnDeleBtnClick, "清空"};
  // This input has the same handler as sureBtn, so OnLogonClick checks the lengths again instead
  // of relying on the disabled button.
  Input password{this, "input/password", &BrennicPanel::OnLogonClick, "密码"};
  Group on02{this, "input/on02"};
  Toggle showTog{this, "input/showTog", &BrennicPanel::OnShowTogChange, "显示密码"};
  Button forgetBtn{this, "input/forgetBtn", &BrennicPanel::OnForgetBtnClick, "忘记密码"};
  Button sureBtn{this, "input/sureBtn", &BrennicPanel::OnLogonClick, "登录"};
  Group methods{this, "methods"};
  Button youkeLoginBtn{this, "methods/youkeLoginBtn", [] { MyLauncher::Show("NewRegistePanel"); },
                       "手机注册"};
  Button qqLoginBtn{this, "methods/qqLoginBtn", &BrennicPanel::OnQqLoginBtnClick, "QQ"};
  Button wxLoginBtn{this, "methods/wxLoginBtn", &BrennicPanel::OnWxLoginBtnClick, "微信"};
  Button shiwanBtn{this, "shiwanBtn", [] { MyLauncher::Show("YouKeShiWanPanel"); }, "游客试玩"};
  Button fuwuBtn{this, "tiaokuan/#fuwuBtn", [this] { OnXieyiClick(1); }, "《服务协议》"};
  Button siyinBtn{this, "tiaokuan/#siyinBtn", [this] { OnXieyiClick(2); }, "《隐私协议》"};
  // Must stay below the inputs and groups it is given, because members are constructed in the
  // order of their declaration.
  FocusMarks marks{{userName, on01}, {password, on02}};
};
