/*
 * Adds passwords, personal data and a consent toggle to the phone form, which supplies the SMS
 * code and the buttons.
 */
#pragma once

#include "login/PhoneForm.h"
#include "login/XieYiPanel.h"

// Registers an account with a phone number as its name.
class NewRegistePanel final : public SinglePanel<NewRegistePanel, PhoneForm> {
 public:
  // PhoneForm passes this type along both when it requests a code and when it has one checked.
  NewRegistePanel() { type = AccoutHandleType::ZhuChe; }
  void SendZhuCe() override;

 private:
  bool IsComplete() const override;
  void Clear() override;
  void Close() override;

  Input password{this, "bg/password/#password", "密码，至少六位"};
  Input passwordTwo{this, "bg/password02/#passwordTwo", &NewRegistePanel::OnSureBtnClick,
                    "再次输入密码"};
  Input userName{this, "bg/userName/#userName", "姓名"};
  Input identity{this, "bg/identity/#identity", "身份证号"};
  Toggle agreed{this, "bg/tiaokuan/#Toggle", "已阅读并同意"};
  Button fuwuBtn{this, "bg/tiaokuan/#fuwuBtn", [] { XieYiPanel::Instance().ShowType(0); },
                 "《服务条款》"};
  Button siyinBtn{this, "bg/tiaokuan/#siyinBtn", [] { XieYiPanel::Instance().ShowType(1); },
                  "《隐私条款》"};
  // Must stay below the inputs, because members are built in this order and the constructor uses
  // the inputs' objects.
  FocusMarks marks{&phone, &verifyCode, &userName, &identity, &password, &passwordTwo};
};
