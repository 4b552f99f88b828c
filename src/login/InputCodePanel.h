#pragma once

#include "login/PhoneForm.h"
#include "rules/accounts.h"

// Asks for the code from an SMS, to register an account or to bind another phone.
class InputCodePanel final : public SinglePanel<InputCodePanel> {
 public:
  using SinglePanel::Show;
  void Show(AccoutHandleType type, const std::string& number);

 private:
  void OnCreate() override;
  void OnTyped();
  void CountDown();
  void ClearCountDown();
  void OnGetcodeBtnClick();
  void OnSureBtnClick();
  void OnCloseBtnClick();

  Label desc01{this, "desc01"};
  Label dowanTiemText{this, "dowanTiemText"};
  Button getcodeBtn{this, "getcodeBtn", &InputCodePanel::OnGetcodeBtnClick, "获取验证码"};
  Input code{this, "code", &InputCodePanel::OnSureBtnClick, "验证码"};
  Group go02{this, "go02"};
  Button sureBtn{this, "sureBtn", &InputCodePanel::OnSureBtnClick, "确定"};
  Button closeBtn{this, "closeBtn", &InputCodePanel::OnCloseBtnClick};
  FocusMarks marks{{code, go02}};

  std::string mobile;
  AccoutHandleType type = AccoutHandleType::None;
  int dowantime = secondsBetweenCodes;  // seconds until another code can be sent
  Delay tick;
};
