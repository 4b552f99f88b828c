/*
 * Declares a panel whose two input fields serve both login and registration, with one RecvCurMsg
 * overload for each kind of reply.
 */
#pragma once

#include "ui/SinglePanel.h"

namespace LoginServerMessage {
// Declarations are enough for the references below; the source file needs the full types to read
// errCode.
struct TocLogin;
struct TocReg;
}  // namespace LoginServerMessage

namespace GameServerMessage {
struct TocSetChar;
}

// Logs in or registers by name and password. Not used, because BrennicPanel has replaced it.
class RegisterPanel final : public SinglePanel<RegisterPanel> {
 public:
  void Show() override;
  void Hide() override;  // returns to the login screen
  // An empty text also hides tipsIcon.
  void SetTips(const std::string& text);
  void SetAccountInfo(const std::string& acc, const std::string& pwd);

  void RecvCurMsg(const LoginServerMessage::TocLogin& reply);
  void RecvCurMsg(const LoginServerMessage::TocReg& reply);
  // Static because it touches only the player's data, so it needs no panel.
  static void RecvCurMsg(const GameServerMessage::TocSetChar& reply);

 private:
  // Returns false after putting the reason into `tips`; the callers then send nothing.
  bool CheckInput();
  void OnLoginBtnClick();
  void OnRegicterBtnClick();
  void OnKuaisuregistBtnClick();

  Input name{this, "Bg/nameInput/InputField", "账号"};
  Input password{this, "Bg/passwordInput/InputField", "密码"};
  Button loginBtn{this, "Bg/LoginBtn", &RegisterPanel::OnLoginBtnClick, "登录"};
  Button regicterBtn{this, "Bg/regicterBtn", &RegisterPanel::OnRegicterBtnClick, "注册"};
  Button kuaisuregistBtn{this, "Bg/kuaisuregistBtn", &RegisterPanel::OnKuaisuregistBtnClick,
                         "随机填写"};
  Label tips{this, "Bg/Text"};
  Group tipsIcon{this, "Bg/Text/Image"};
};
