#include "login/SetaPasswordPanel.h"

#include "core/WaitServerDataRet.h"
#include "login/InputCodePanel.h"
#include "login/texts.h"
#include "rules/accounts.h"

void SetaPasswordPanel::OnCreate() {
  userName.OnChange({this, &SetaPasswordPanel::OnTyped});
  userPassword.OnChange({this, &SetaPasswordPanel::OnTyped});
  OnTyped();
}

void SetaPasswordPanel::Show(const std::string& newMobile, AccoutHandleType newType) {
  mobile = newMobile;
  type = newType;
  // The old input may belong to another account.
  for (const Input* input : {&userName, &userPassword}) input->SetText("");
  OnTyped();
  Show();
}

void SetaPasswordPanel::OnTyped() {
  const bool isLong = LengthOf(userName.GetText()) >= shortestPassword;
  const bool isSame = userName.GetText() == userPassword.GetText();
  isLongEnough.SetActive(isLong);
  matches.SetActive(isLong && isSame);
  differs.SetActive(!isSame && !userPassword.GetText().empty());
  sureBtn.SetEnabled(isLong && isSame);
}

void SetaPasswordPanel::OnSureBtnClick() {
  const std::string& password = userPassword.GetText();
  const bool isGood = Demand(LengthOf(password) >= shortestPassword, "密码至少六位") &&
                      Demand(userName.GetText() == password, "两次输入不一致，请重新输入");
  if (!isGood) return;
  WaitServerDataRet::Show();
  if (type == AccoutHandleType::forgetPass)
    NetManager::_instance->PostChangePhonePassword(mobile, password);
  else
    NetManager::_instance->PostRegisterInfo(mobile, password, 1);
}

void SetaPasswordPanel::OnCloseBtnClick() {
  Hide();
  InputCodePanel::Instance().Show();
}
