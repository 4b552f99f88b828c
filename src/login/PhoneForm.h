#pragma once

#include "config/NetManager.h"
#include "engine/Schedule.h"
#include "login/texts.h"
#include "ui/SinglePanel.h"

// Shows a frame around the input field that the player has tapped last.
class FocusMarks : public Living {
 public:
  struct Field {
    const Input& input;
    const Widget& mark;
  };
  FocusMarks(std::initializer_list<Field> fields);
  // The frame of the input field "#phone" is called "#phone02".
  FocusMarks(std::initializer_list<const Input*> inputs);

  void Light(const SceneObject& input);

 private:
  void Add(const Input& input, SceneObject* mark);

  std::vector<std::pair<Ref<SceneObject>, Ref<SceneObject>>> marks;
};

// Returns isWell, and shows the text `otherwise` as a hint if it is false.
bool Demand(bool isWell, const std::string& otherwise);

// A form that is sent after the player has typed a code from an SMS.
class PhoneForm : public Panel {
 public:
  // Empties the form, unless a code was sent a moment ago.
  void UpdateShow() override;
  // Sends the form. It is called when the account service has accepted the code.
  virtual void SendZhuCe() = 0;

 protected:
  virtual bool IsComplete() const = 0;
  virtual void Clear();
  virtual void Close() { Hide(); }

  AccoutHandleType type = AccoutHandleType::None;

  Input phone{this, "bg/phone/#phone", "手机号"};
  Button deleBtn{this, "bg/phone/#deleBtn", &PhoneForm::OnDeleBtnClick, "清空"};
  Input verifyCode{this, "bg/verifyCode/#verifyCode", "验证码"};
  Button countDown{this, "bg/verifyCode/#countDown", &PhoneForm::OnCountDownClick, "发送验证码"};
  Button sureBtn{this, "bg/#sureBtn", &PhoneForm::OnSureBtnClick, "确定"};
  Button closeBtn{this, "bg/closeBtn", [this] { Close(); }};

 private:
  void OnDeleBtnClick();
  void OnCountDownClick();
  void OnSureBtnClick();
  void CountDown();
  void ClearCountDown();

  int _countDown = -1;  // seconds until another code can be sent, or -1
  Delay tick;
};
