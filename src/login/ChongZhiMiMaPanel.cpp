/*
 * Lets the player go on to the SMS code only if he enters the phone number that is bound to the
 * account.
 */
#include "login/ChongZhiMiMaPanel.h"

#include "login/SMSSendPanel.h"
#include "player/PlayerInfoForSocket.h"

void ChongZhiMiMaPanel::OnCreate() {
  userMobile.OnChange({this, &ChongZhiMiMaPanel::OnTyped});
  // Sets the button's state before anything is typed.
  OnTyped();
}

void ChongZhiMiMaPanel::Hide() {
  go01.SetActive(false);
  SinglePanel::Hide();
}

void ChongZhiMiMaPanel::OnTyped() {
  sureBtn.SetEnabled(userMobile.GetText().size() >= 11);
}

void ChongZhiMiMaPanel::OnSureBtnClick() {
  const std::string& mobile = userMobile.GetText();
  if (Demand(mobile == PlayerInfoForSocket::_instance->iphone, "请输入绑定的手机号"))
    SMSSendPanel::OnSendBtnClick(mobile, AccoutHandleType::ChangedBind, {});
}
