#pragma once

#include "config/NetManager.h"
#include "engine/Schedule.h"
#include "login/texts.h"
#include "ui/OlderPanel.h"

// Lights the frame of the field that the player touched last.
class FocusMarks : public Living {
 public:
  struct Field {
    const Input& input;
    const Widget& mark;
  };
  FocusMarks(std::initializer_list<Field> fields);
  // The frame of "#phone" is "#phone02".
  FocusMarks(std::initializer_list<const Input*> inputs);

  void Light(const SceneObject& input);

 private:
  void Add(const Input& input, SceneObject* mark);

  std::vector<std::pair<Ref<SceneObject>, Ref<SceneObject>>> marks;
};

// Shows the text as a hint unless all is well: the checks of a form stand in a row, and the first
// one that fails speaks.
bool Demand(bool isWell, const std::string& otherwise);

// A form about a phone. Its button has a code sent there and can't be used again for a minute; the
// form is finished when the account service has accepted the code.
class PhoneForm : public Panel {
 public:
  // Empties the form, unless a code is on its way to the player.
  void UpdateShow() override;
  // Called once the code is accepted.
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

  int _countDown = -1;  // seconds until another code can be sent, -1 when it can
  Delay tick;
};
