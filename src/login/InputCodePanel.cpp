#include "login/InputCodePanel.h"

#include "login/SMSSendPanel.h"
#include "rules/accounts.h"

void InputCodePanel::OnCreate() {
  code.OnChange({this, &InputCodePanel::OnTyped});
  OnTyped();
}

// Asks the player for the code that was sent to this phone. Later, he can request another one.
void InputCodePanel::Show(AccoutHandleType newType, const std::string& number) {
  type = newType;
  mobile = number;
  const bool isUsual = number.size() == 11;  // then its middle is hidden
  desc01.SetText(isUsual ? number.substr(0, 3) + "****" + number.substr(7) : number);
  code.SetText("");  // the last code is no longer valid
  OnTyped();
  getcodeBtn.SetActive(false);
  dowanTiemText.SetText("重新发送（{}）", dowantime);
  dowanTiemText.SetActive(true);
  tick.Stop();
  tick = After(1, {this, &InputCodePanel::CountDown});
  Show();
}

void InputCodePanel::CountDown() {
  if (--dowantime < 1) return ClearCountDown();
  dowanTiemText.SetText("重新发送（{}）", dowantime);
  tick = After(1, {this, &InputCodePanel::CountDown});
}

void InputCodePanel::ClearCountDown() {
  tick.Stop();
  dowantime = secondsBetweenCodes;
  getcodeBtn.SetActive(true);
  dowanTiemText.SetActive(false);
}

void InputCodePanel::OnTyped() {
  sureBtn.SetEnabled(code.GetText().size() >= digitsOfCode);
}

void InputCodePanel::OnGetcodeBtnClick() {
  SMSSendPanel::OnSendBtnClick(mobile, type, {this, &InputCodePanel::ClearCountDown});
}

void InputCodePanel::OnSureBtnClick() {
  if (type < AccoutHandleType::Certification)
    SMSSendPanel::OnSureBtnClick(code.GetText(), mobile, type);
}

void InputCodePanel::OnCloseBtnClick() {
  SMSSendPanel::ShowType(type);
  Hide();
}
