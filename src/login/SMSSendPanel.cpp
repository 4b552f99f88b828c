#include "login/SMSSendPanel.h"

#include "core/WaitServerDataRet.h"
#include "login/ChongZhiMiMaPanel.h"
#include "login/PhoneForm.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/accounts.h"

// Requests a code by SMS. `errCall` is called if the account service refuses to send one.
void SMSSendPanel::OnSendBtnClick(const std::string& cellularphone, AccoutHandleType type,
                                  Callback<> errCall) {
  if (!Demand(PlayerInfoForSocket::IsHandset(cellularphone), "请输入正确的手机号")) return;
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  WaitServerDataRet::Show();
  NetManager::_instance->PostCsmsGet(player.platMainID, player.mtKey, player.sKey, cellularphone,
                                     type, std::move(errCall));
}

// Lets the service check the code that the player has got by SMS.
void SMSSendPanel::OnSureBtnClick(const std::string& code, const std::string& mobile,
                                  AccoutHandleType type) {
  // If more than one digit is missing, the hint is about the length. Any other mistake counts as a
  // typing error.
  if (!Demand(code.size() >= digitsOfCode - 1, "验证码长度不对")) return;
  if (!Demand(PlayerInfoForSocket::IsCode(code), "请输入正确的验证码")) return;
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  WaitServerDataRet::Show();
  NetManager::_instance->PostCsmsVerify(player.platMainID, player.mtKey, player.sKey, mobile, code,
                                        type);
}

// Lets the service check the player's real name and the number of his identity card.
void SMSSendPanel::OnSendBtnClick(const std::string& IdentityName, std::string IdentityID) {
  // The number can end with an X, which the player may have typed as a small letter.
  std::ranges::transform(IdentityID, IdentityID.begin(),
                         [](unsigned char c) { return toupper(c); });
  const bool isIdentity =
      Demand(PlayerInfoForSocket::IsIdentity(IdentityID), "身份证长度不对") &&
      Demand(PlayerInfoForSocket::IsIdentityName(IdentityName), "请输入正确的姓名");
  if (!isIdentity) return;
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  WaitServerDataRet::Show();
  NetManager::_instance->PostFangChenMiCheck(player.platMainID, player.mtKey, player.sKey,
                                             IdentityID, IdentityName, /*isRepeated=*/0);
}

void SMSSendPanel::ShowType(AccoutHandleType type) {
  if (type == AccoutHandleType::ChangedBind) ChongZhiMiMaPanel::Instance().Show();
}
