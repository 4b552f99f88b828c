#include "login/BrennicPanel.h"

#include "core/ChannelSDK.h"
#include "core/WaitServerDataRet.h"
#include "engine/TouchArea.h"
#include "login/BrennicXieYiPanel.h"
#include "login/ForgetPassPanel.h"
#include "login/LoginPanel.h"
#include "login/texts.h"
#include "net/AppConst.h"
#include "player/LocalCacheData.h"
#include "player/PlayerInfoForSocket.h"
#include "rules/accounts.h"
#include "ui/SetAllActive.h"

constexpr size_t shortestAccount = 6;

void BrennicPanel::OnCreate() {
  userName.OnChange({this, &BrennicPanel::OnTyped});
  password.OnChange({this, &BrennicPanel::OnTyped});
  deleBtn.SetActive(false);
  userName.Object().Get<TouchArea>()->tapped.Add({this, [this] { deleBtn.SetActive(true); }});
  OnTyped();
}

void BrennicPanel::Hide() {
  SinglePanel::Hide();
  LoginPanel::Instance().Show();
}

void BrennicPanel::SetData(const std::string& account, const std::string& secret) {
  userName.SetText(account);
  password.SetText(secret);
  OnTyped();
}

void BrennicPanel::FillIn() {
  const auto& user = LocalCacheData::sdkuser;
  if (user && user->sdkType == AppConst::SDK_TYPE_GUEST) SetData(user->userName, user->password);
}

// Shows the buttons for the ways to log in that this edition offers: with a phone number
// (youkeLoginBtn), by QQ, or by WeChat.
void BrennicPanel::CheckSdkLogin() {
  const auto offers = [](int ways) { return (ChannelSDK::loginViewFlag & ways) != 0; };
  // WeChat also works without the SDK, by a QR code. The reviewers of an app store don't see that.
  const bool hasQrCode = !PlayerInfoForSocket::_instance->CheckAppStoreShenhe();
  if (ChannelSDK::isSimulator) {
    SetAllActive({&youkeLoginBtn, &qqLoginBtn, &wxLoginBtn}, true);
  } else if (!ChannelSDK::isLoginEnabled) {
    youkeLoginBtn.SetActive(true);
    qqLoginBtn.SetActive(false);
    wxLoginBtn.SetActive(hasQrCode);
  } else if (ChannelSDK::loginViewFlag) {  // without flags, the SDK's screen replaces this panel
    youkeLoginBtn.SetActive(
        offers(AppConst::LOGIN_VIEW_FLAG_GAME_GUEST | AppConst::LOGIN_VIEW_FLAG_SDK_GUEST));
    qqLoginBtn.SetActive(offers(AppConst::LOGIN_VIEW_FLAG_QQ));
    wxLoginBtn.SetActive(offers(AppConst::LOGIN_VIEW_FLAG_WX) || hasQrCode);
  }
  constexpr float gapOfTwo = 150, usualGap = 100;
  SpreadButtons(methods, {&youkeLoginBtn, &qqLoginBtn, &wxLoginBtn}, gapOfTwo, usualGap);
}

// Checks only the lengths, because a name can contain any characters.
void BrennicPanel::OnLogonClick() {
  const bool isComplete =
      Demand(LengthOf(userName.GetText()) >= shortestAccount, "账号长度必须大于6位") &&
      Demand(LengthOf(password.GetText()) >= shortestPassword,
             fmt::format("密码长度必须大于{}位", shortestPassword));
  if (!isComplete) return;
  WaitServerDataRet::Show();
  NetManager::_instance->PostLoginInfo({.userName = userName.GetText(),
                                        .password = password.GetText(),
                                        .sdkType = AppConst::SDK_TYPE_GUEST},
                                       /*isLocalLogin=*/0);
}

void BrennicPanel::OnTyped() {
  sureBtn.SetEnabled(LengthOf(userName.GetText()) >= shortestAccount &&
                     LengthOf(password.GetText()) >= shortestPassword);
}

void BrennicPanel::OnShowTogChange(bool on) {
  password.SetMask(on ? TextField::Mask::None : TextField::Mask::Password);
}

void BrennicPanel::OnDeleBtnClick() {
  userName.SetText("");
  deleBtn.SetActive(false);
  OnTyped();
}

void BrennicPanel::OnForgetBtnClick() {
  ForgetPassPanel::Instance().OnShow({this, [this] { Show(); }});
}

void BrennicPanel::OnQqLoginBtnClick() {
  ChannelSDK::Login(AppConst::SDK_TYPE_QQ);
}

void BrennicPanel::OnWxLoginBtnClick() {
  if (ChannelSDK::loginViewFlag & AppConst::LOGIN_VIEW_FLAG_WX)
    return ChannelSDK::Login(AppConst::SDK_TYPE_WX);
  WaitServerDataRet::Show();
  NetManager::_instance->PostGetErWeiMaTicket();
}

void BrennicPanel::OnXieyiClick(int type) {
  BrennicXieYiPanel::Instance().Show(type);
}
