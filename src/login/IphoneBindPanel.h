#pragma once

#include "login/PhoneForm.h"

// Binds a phone to the player's account. His real name must have been verified before.
class IphoneBindPanel final : public SinglePanel<IphoneBindPanel, PhoneForm> {
 public:
  IphoneBindPanel() { type = AccoutHandleType::BinDing; }
  void SendZhuCe() override;

 private:
  bool IsComplete() const override;
  void Clear() override;
  void Close() override;

  Input userName{this, "bg/userName/#userName", "姓名"};
  Input identity{this, "bg/identity/#identity", &IphoneBindPanel::OnSureBtnClick, "身份证号"};
  FocusMarks marks{&phone, &verifyCode, &userName, &identity};
};
