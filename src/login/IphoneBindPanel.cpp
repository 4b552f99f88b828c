/*
 * Fills in the steps of PhoneForm for binding a phone: check the fields, post them, empty them,
 * and return to AccountInfoPanel.
 */
#include "login/IphoneBindPanel.h"

#include "core/WaitServerDataRet.h"
#include "login/AccountInfoPanel.h"
#include "player/PlayerInfoForSocket.h"

bool IphoneBindPanel::IsComplete() const {
  // && stops at the first field that fails, so the player gets one hint at a time, from top to
  // bottom.
  return Demand(PlayerInfoForSocket::IsHandset(phone.GetText()), "请输入正确的手机号") &&
         Demand(PlayerInfoForSocket::IsCode(verifyCode.GetText()), "请输入正确的验证码") &&
         Demand(PlayerInfoForSocket::IsIdentityName(userName.GetText()), "请输入正确的姓名") &&
         Demand(PlayerInfoForSocket::IsIdentity(identity.GetText()), "请输入正确的身份证号");
}

void IphoneBindPanel::SendZhuCe() {
  WaitServerDataRet::Show();
  NetManager::_instance->PostIphoneBind(phone.GetText(), userName.GetText(), identity.GetText());
}

void IphoneBindPanel::Clear() {
  PhoneForm::Clear();
  userName.SetText("");
  identity.SetText("");
}

void IphoneBindPanel::Close() {
  Hide();
  AccountInfoPanel::Instance().Show();
}
