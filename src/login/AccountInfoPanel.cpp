/*
 * Fills the account page and sends the player on to the page for each task. Changing the password
 * or the phone first closes this page, then requires a real name, and then depends on whether a
 * phone is bound. That state is read from PlayerInfoForSocket on each tap, not taken from the
 * button's caption.
 */
#include "login/AccountInfoPanel.h"

#include "config/csvmanager.h"
#include "config/interface.h"
#include "login/BrennicPanel.h"
#include "login/ChongZhiMiMaPanel.h"
#include "login/ForgetPassPanel.h"
#include "login/HintPanel.h"
#include "login/IphoneBindPanel.h"
#include "login/LoginPanel.h"
#include "login/ShiMingRenZhengPanel.h"
#include "player/LocalCacheData.h"
#include "player/PlayerInfoForSocket.h"

namespace {

bool HasPhone() {
  const std::string& phone = PlayerInfoForSocket::_instance->iphone;
  // An account without a phone can have an empty text or "0" here.
  return !phone.empty() && phone != "0";
}

bool HasGivenRealName() {
  return PlayerInfoForSocket::_instance->bShiMing;
}

void AskForRealName() {
  HintPanel::Show("请先实名认证");
  ShiMingRenZhengPanel::Instance().Show();
}

}  // namespace

void AccountInfoPanel::UpdateShow() {
  if (LocalCacheData::sdkuser)
    Text_account.SetText("当前账号:{}", LocalCacheData::sdkuser->userName);
  if (const GameParam* contact = CsvManager::_instance->gameparam.Find(14))
    Text_qq.SetText("客服QQ:{}", contact->param1);
  Button_bangdingBtn.SetText(HasPhone() ? "更 换 手 机" : "手 机 绑 定");
}

void AccountInfoPanel::OnChangeBtnClick() {
  Hide();
  if (!HasGivenRealName()) return AskForRealName();
  // This page is already hidden, so the next panel gets a callback that shows it again.
  if (HasPhone()) return ForgetPassPanel::Instance().OnShow({this, [this] { Show(); }});
  HintPanel::Show("该帐号尚未绑定手机");
  IphoneBindPanel::Instance().Show();
}

// Binds a phone to the account. If there is one, the player first has to enter its number.
void AccountInfoPanel::OnBangdingBtnClick() {
  Hide();
  if (!HasGivenRealName()) return AskForRealName();
  if (HasPhone())
    ChongZhiMiMaPanel::Instance().Show();
  else
    IphoneBindPanel::Instance().Show();
}

void AccountInfoPanel::OnZhuxiaoBtnClick() {
  HintPanel::Show("注销功能还在开发中");
}

void AccountInfoPanel::OnExitBtnClick() {
  Hide();
  PlayerInfoForSocket::_instance->bFirstShow = false;
  // Fills in the form before the login screen appears. FillIn changes it only if the saved user
  // has the guest type.
  BrennicPanel::Instance().FillIn();
  LoginPanel::Instance().ShowLoginChosenPanel();
  ChannelSDK::Logout();
}
