/*
 * Passes the number on to SMSSendPanel once it is long enough and the agreement is ticked.
 */
#include "login/EnrollPanel.h"

#include "login/BrennicPanel.h"
#include "login/SMSSendPanel.h"

void EnrollPanel::OnCreate() {
  titleName.SetText("注 册 帐 号");
  userName.OnChange({this, &EnrollPanel::OnTyped});
  OnTyped();
}

void EnrollPanel::Show(AccoutHandleType newType) {
  type = newType;
  Show();
}

void EnrollPanel::OnTyped() {
  sureBtn.SetEnabled(agreed.IsOn() && userName.GetText().size() >= 10);
}

void EnrollPanel::OnSureBtnClick() {
  // Not redundant with the disabled button: the userName field is bound to this handler too.
  if (!Demand(agreed.IsOn(), "请先同意用户协议")) return;
  if (type == AccoutHandleType::ZhuChe) SMSSendPanel::OnSendBtnClick(userName.GetText(), type, {});
}

void EnrollPanel::OnCloseBtnClick() {
  Hide();
  BrennicPanel::Instance().Show();
}
