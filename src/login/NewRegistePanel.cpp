/*
 * Checks the registration form and sends it in two steps: IsComplete runs before the SMS code is
 * verified, and SendZhuCe posts the account afterwards.
 */
#include "login/NewRegistePanel.h"

#include "core/WaitServerDataRet.h"
#include "login/BrennicPanel.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/accounts.h"

bool NewRegistePanel::IsComplete() const {
  // The chain stops at the first Demand that fails, so the player gets one hint at a time.
  return Demand(PlayerInfoForSocket::IsHandset(phone.GetText()), "请输入正确的手机号") &&
         Demand(PlayerInfoForSocket::IsCode(verifyCode.GetText()), "请输入正确的验证码") &&
         Demand(LengthOf(password.GetText()) >= shortestPassword, "请输入正确的密码") &&
         Demand(password.GetText() == passwordTwo.GetText(), "两次密码不一致") &&
         Demand(agreed.IsOn(), "请先同意服务条款，隐私条款");
}

void NewRegistePanel::SendZhuCe() {
  WaitServerDataRet::Show();
  NetManager::_instance->PostNewZhuCe(phone.GetText(), password.GetText());
}

void NewRegistePanel::Clear() {
  PhoneForm::Clear();
  for (const Input* input : {&password, &passwordTwo, &userName, &identity}) input->SetText("");
  agreed.Set(false);
}

void NewRegistePanel::Close() {
  Hide();
  BrennicPanel::Instance().Show();
}
