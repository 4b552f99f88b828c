#pragma once

#include "config/NetManager.h"
#include "engine/Schedule.h"
#include "login/texts.h"
#include "ui/SinglePanel.h"

// Shows a frame around the input field in which the player types.
class FocusMarks {
 public:
  struct Field {
    const Input& input;
    const Widget& mark;
  };
  FocusMarks(std::initializer_list<Field> fields);
  // Finds the frame of each field by its name: the frame of "#phone" is called "#phone02".
  FocusMarks(std::initializer_list<const Input*> inputs);

 private:
  static void Add(const Input& input, SceneObject* mark);
};

// Shows the text `otherwise` as a hint if isWell is false. Returns isWell.
bool Demand(bool isWell, const std::string& otherwise);

// A form that the player confirms with a code from an SMS before it is sent.
class PhoneForm : public Panel {
 public:
  // Empties the form, unless the player has just requested an SMS code and may still type it.
  void UpdateShow() override;
  // Sends the form. Call it when the account service has accepted the player's SMS code.
  virtual void SendZhuCe() = 0;

 protected:
  virtual bool IsComplete() const = 0;
  virtual void Clear();
  virtual void Close() { Hide(); }
  void OnSureBtnClick();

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
  void CountDown();
  void ClearCountDown();

  int _countDown = -1;  // seconds until another code can be sent, or -1
  Delay tick;
};
