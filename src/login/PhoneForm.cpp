/*
 * Runs the phone form: it requests SMS codes, limits how often, and has the typed code checked.
 * While _countDown isn't -1, the send button is disabled and `tick` holds the next step.
 * ClearCountDown ends this state, whether the time is over or the service has refused.
 */
#include "login/PhoneForm.h"

#include "engine/Stage.h"
#include "login/HintPanel.h"
#include "login/SMSSendPanel.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/accounts.h"

FocusMarks::FocusMarks(std::initializer_list<Field> fields) {
  for (const Field& field : fields) Add(field.input, &field.mark.Object());
}

FocusMarks::FocusMarks(std::initializer_list<const Input*> inputs) {
  for (const Input* input : inputs)
    Add(*input, input->Object().Parent()->Find(input->Object().Name() + "02"));
}

void FocusMarks::Add(const Input& input, SceneObject* mark) {
  if (!mark) return;
  mark->SetActive(false);
  input.Object().GetOrAdd<TouchArea>().pressed.Add({mark, [mark] { mark->SetActive(true); }});
  input.OnEnd({mark, [mark] { mark->SetActive(false); }});
}

bool Demand(bool isWell, const std::string& otherwise) {
  if (!isWell) HintPanel::Show(otherwise);
  return isWell;
}

void PhoneForm::UpdateShow() {
  if (_countDown == -1) Clear();
}

void PhoneForm::Clear() {
  phone.SetText("");
  verifyCode.SetText("");
  countDown.SetText("发送验证码");
}

void PhoneForm::OnDeleBtnClick() {
  phone.SetText("");
  Stage::Get().pointer.Tap(phone.Object().Path());  // lets the player type the next number
}

void PhoneForm::OnSureBtnClick() {
  // Only has the code checked; the form itself goes out later, through SendZhuCe.
  if (IsComplete()) SMSSendPanel::OnSureBtnClick(verifyCode.GetText(), phone.GetText(), type);
}

void PhoneForm::OnCountDownClick() {
  if (!Demand(PlayerInfoForSocket::IsHandset(phone.GetText()), "请输入正确的手机号")) return;
  _countDown = secondsBetweenCodes;
  countDown.SetEnabled(false);
  tick = After(1, {this, &PhoneForm::CountDown});
  // Comes last, so that a refusal finds the countdown running and can undo it.
  SMSSendPanel::OnSendBtnClick(phone.GetText(), type, {this, &PhoneForm::ClearCountDown});
}

void PhoneForm::CountDown() {
  // Starting from 3, the ticks show 3 and 2, and the third ends the wait after 3 seconds.
  if (_countDown == 1) return ClearCountDown();
  countDown.SetText("重新发送{})", _countDown--);
  tick = After(1, {this, &PhoneForm::CountDown});
}

void PhoneForm::ClearCountDown() {
  // After a refusal a step is still pending; it would go on counting below -1.
  tick.Stop();
  _countDown = -1;
  countDown.SetEnabled(true);
  countDown.SetText("发送验证码");
}
