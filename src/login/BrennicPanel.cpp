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

namespace {

// Ways to log in. A guest (youke) uses neither QQ nor WeChat, but registers with his phone.
constexpr int guest = AppConst::LOGIN_VIEW_FLAG_GAME_GUEST | AppConst::LOGIN_VIEW_FLAG_SDK_GUEST,
              qq = AppConst::LOGIN_VIEW_FLAG_QQ, weChat = AppConst::LOGIN_VIEW_FLAG_WX;

// Returns the ways to log in that this edition of the game offers. If the app store's SDK opens a
// screen of its own for them, returns 0.
int WaysToLogIn() {
  if (ChannelSDK::isSimulator) return guest | qq | weChat;  // developers see all buttons
  const int ways = ChannelSDK::isLoginEnabled ? ChannelSDK::loginViewFlag : guest;
  if (ways == 0) return 0;
  // WeChat also works without the SDK, by a QR code. But the store's reviewers don't see this way.
  const bool isUnderReview = PlayerInfoForSocket::_instance->CheckAppStoreShenhe();
  return isUnderReview ? ways : ways | weChat;
}

}  // namespace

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

// Shows a button for each way to log in that this edition of the game offers.
void BrennicPanel::CheckSdkLogin() {
  const int ways = WaysToLogIn();
  if (ways != 0) {  // otherwise the SDK's own screen opens, and the buttons stay as they are
    youkeLoginBtn.SetActive((ways & guest) != 0);
    qqLoginBtn.SetActive((ways & qq) != 0);
    wxLoginBtn.SetActive((ways & weChat) != 0);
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
