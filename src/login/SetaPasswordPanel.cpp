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

// Lets the player choose a password, for a new account or in place of a forgotten one.
void SetaPasswordPanel::Show(const std::string& newMobile, AccoutHandleType newType) {
  mobile = newMobile;
  type = newType;
  // The old input may belong to another account.
  for (const Input* input : {&userName, &userPassword}) input->SetText("");
  OnTyped();
  Show();
}

// Says whether the password is long enough, and whether both fields have the same one.
void SetaPasswordPanel::OnTyped() {
  // The player types the new password twice. Despite its name, userName is the first field.
  const std::string &password = userName.GetText(), &repeated = userPassword.GetText();
  const bool isLong = LengthOf(password) >= shortestPassword;
  const bool isSame = password == repeated;
  isLongEnough.SetActive(isLong);
  matches.SetActive(isLong && isSame);
  differs.SetActive(!isSame && !repeated.empty());
  sureBtn.SetEnabled(isLong && isSame);
}

// Sends the new password, or registers the account with it.
void SetaPasswordPanel::OnSureBtnClick() {
  // The player types the new password twice. Despite its name, userName is the first field.
  const std::string &firstEntry = userName.GetText(), &password = userPassword.GetText();
  const bool isGood = Demand(LengthOf(password) >= shortestPassword, "密码至少六位") &&
                      Demand(firstEntry == password, "两次输入不一致，请重新输入");
  if (!isGood) return;
  WaitServerDataRet::Show();
  if (type == AccoutHandleType::forgetPass)
    NetManager::_instance->PostChangePhonePassword(mobile, password);
  else
    NetManager::_instance->PostRegisterInfo(mobile, password, /*isPhone=*/1);
}

void SetaPasswordPanel::OnCloseBtnClick() {
  Hide();
  InputCodePanel::Instance().Show();
}
