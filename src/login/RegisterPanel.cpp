/*
 * Logs in or registers with the typed name and password. Both buttons pass through CheckInput
 * before a request is posted, and the answers arrive in the RecvCurMsg overloads. A successful
 * login fills in the player's data and returns to the login screen, while a registration only
 * shows its result and leaves the panel open.
 */
#include "login/RegisterPanel.h"

#include "config/NetManager.h"
#include "core/ToolManager.h"
#include "core/WaitServerDataRet.h"
#include "login/LoginPanel.h"
#include "login/texts.h"
#include "player/LocalCacheData.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/loginservice.h"
#include "protocol/welfare.h"
#include "rules/accounts.h"

void RegisterPanel::Show() {
  // Removes the message of an earlier attempt, along with its icon.
  SetTips("");
  SinglePanel::Show();
}

void RegisterPanel::Hide() {
  SinglePanel::Hide();
  LoginPanel::Instance().Show();
}

void RegisterPanel::SetTips(const std::string& text) {
  tips.SetText(text);
  tipsIcon.SetActive(!text.empty());
}

void RegisterPanel::SetAccountInfo(const std::string& acc, const std::string& pwd) {
  name.SetText(acc);
  password.SetText(pwd);
}

// Returns whether the typed account and password are valid. If not, tells the player why.
bool RegisterPanel::CheckInput() {
  constexpr size_t longestAccount = 12;
  const std::string& account = name.GetText();
  // The parameter is unsigned because isalnum is undefined for negative values, which the bytes of
  // Chinese text can have as plain char.
  const bool isPlain = std::ranges::all_of(account, [](unsigned char c) { return isalnum(c); });
  // The first failed test decides the message: an account that is too short and also contains a
  // symbol gets the hint about length.
  if (LengthOf(account) < shortestAccount)
    SetTips("账号长度必须大于6位");
  else if (LengthOf(account) > longestAccount || !isPlain)
    SetTips("格式错误，账号只能由6-12位英文字母和数字组成");
  else if (LengthOf(password.GetText()) < shortestPassword)
    SetTips(fmt::format("密码长度必须大于{}位", shortestPassword));
  else
    return true;
  return false;
}

void RegisterPanel::OnLoginBtnClick() {
  if (!CheckInput()) return;
  WaitServerDataRet::Show();
  NetManager::_instance->PostLoginInfo({.userName = name.GetText(), .password = password.GetText()},
                                       0);
}

void RegisterPanel::OnRegicterBtnClick() {
  if (!CheckInput()) return;
  WaitServerDataRet::Show();
  NetManager::_instance->PostRegisterInfo(name.GetText(), password.GetText(), 0);
}

void RegisterPanel::OnKuaisuregistBtnClick() {
  // The ranges give eight digits for the account, within the limit of 12, and six for the
  // password. Nothing is sent yet, and a number already taken shows only in the reply to the
  // registration.
  SetAccountInfo(std::to_string(ToolManager::RandomRange(10000001, 99999999)),
                 std::to_string(ToolManager::RandomRange(100001, 999999)));
}

void RegisterPanel::RecvCurMsg(const LoginServerMessage::TocLogin& reply) {
  // The panel stays open, so the player can correct the input.
  if (reply.errCode != 0) return SetTips("登陆失败，账号或者密码错误");
  // Precedes the label, which reads the account name from the player.
  PlayerInfoForSocket::_instance->SetActor(reply);
  LoginPanel::Instance().SetLoginInfoBtn("已登陆：" + PlayerInfoForSocket::_instance->acc);
  Hide();
  LocalCacheData::SaveAccountInfo();
}

void RegisterPanel::RecvCurMsg(const LoginServerMessage::TocReg& reply) {
  SetTips(reply.errCode == 0 ? "注册成功，可直接登录该账号" : "该账号已被注册");
}

void RegisterPanel::RecvCurMsg(const GameServerMessage::TocSetChar& reply) {
  if (reply.errCode == 0) PlayerInfoForSocket::_instance->SetActor(reply);
}
