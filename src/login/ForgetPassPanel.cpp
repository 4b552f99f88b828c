#include "login/ForgetPassPanel.h"

#include "core/WaitServerDataRet.h"
#include "login/texts.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/accounts.h"

void ForgetPassPanel::OnShow(Callback<> leadBack) {
  hideCall = std::move(leadBack);
  Show();
}

// Returns whether the player has filled in the whole form. If not, a hint names the first fault.
bool ForgetPassPanel::IsComplete() const {
  return Demand(!accounts.GetText().empty(), "请输入正确的账号") &&
         Demand(PlayerInfoForSocket::IsHandset(phone.GetText()), "请输入正确的手机号") &&
         Demand(PlayerInfoForSocket::IsCode(verifyCode.GetText()), "请输入正确的验证码") &&
         Demand(PlayerInfoForSocket::IsIdentityName(userName.GetText()), "请输入正确的姓名") &&
         Demand(PlayerInfoForSocket::IsIdentity(identity.GetText()), "请输入正确的身份证号") &&
         Demand(LengthOf(password.GetText()) >= shortestPassword, "请输入正确的密码") &&
         Demand(password.GetText() == passwordTwo.GetText(), "两次密码不一致");
}

void ForgetPassPanel::SendZhuCe() {
  WaitServerDataRet::Show();
  NetManager::_instance->PostForgetPass(phone.GetText(), userName.GetText(), identity.GetText(),
                                        password.GetText(), accounts.GetText());
}

// Doesn't clear `accounts`, so that the player needn't type the account's name again.
void ForgetPassPanel::Clear() {
  PhoneForm::Clear();
  for (const Input* input : {&userName, &identity, &password, &passwordTwo}) input->SetText("");
}

void ForgetPassPanel::Close() {
  Hide();
  hideCall();
}
