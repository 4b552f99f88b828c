#pragma once

#include "login/PhoneForm.h"

// Sets a new password for a player who has forgotten his.
class ForgetPassPanel final : public SinglePanel<ForgetPassPanel, PhoneForm> {
 public:
  ForgetPassPanel() { type = AccoutHandleType::forgetPass; }
  // hideCall opens the previous panel when the player closes this one.
  void OnShow(Callback<> hideCall);
  void SendZhuCe() override;

 private:
  bool IsComplete() const override;
  void Clear() override;
  void Close() override;

  Input accounts{this, "bg/account/#accounts", "账号"};
  Input userName{this, "bg/userName/#userName", "姓名"};
  Input identity{this, "bg/identity/#identity", "身份证号"};
  Input password{this, "bg/password/#password", "新密码，至少六位"};
  Input passwordTwo{this, "bg/password02/#passwordTwo", &ForgetPassPanel::OnSureBtnClick,
                    "再次输入新密码"};
  FocusMarks marks{&phone, &verifyCode, &userName, &identity, &password, &passwordTwo, &accounts};

  Callback<> hideCall;
};
