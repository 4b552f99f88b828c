#include "sdk/GameSDKListener.h"

#include <strings.h>

#include "core/Bootstrap.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/WaitServerDataRet.h"
#include "engine/Log.h"
#include "engine/Stage.h"
#include "login/HintPanel.h"
#include "login/LoginPanel.h"
#include "login/LoginTipsPanel.h"
#include "login/WeChatSaoMaPanel.h"
#include "net/LogicModel.h"
#include "sdk/AdHelper.h"
#include "ui/TipsTanKuangPanel.h"

namespace {

// Tells the player that his login has failed. If the client is waiting for it, the wait ends.
void ShowFailedLogin(const std::string& reason) {
  constexpr auto withPlainButton = TipsShowMethod::BanbenHaoGuoDi;  // it only closes the message
  TipsTanKuangPanel::Show(withPlainButton, "授权失败", reason);
  WaitServerDataRet::ForceHide();
}

}  // namespace

void GameSDKListener::BeforeCreate() {
  _instance = this;
  ChannelSDK::listener = this;
}

void GameSDKListener::OnDestroyed() {
  if (ChannelSDK::listener == this) ChannelSDK::listener = nullptr;
}

// Only the first call has an effect, because two screens may start the SDK.
void GameSDKListener::OnSDKInitSuccess() {
  if (std::exchange(isReady, true)) return;
  if (!Bootstrap::bZelphu) ChannelSDK::loginViewFlag = ChannelSDK::CallInt("getLoginViewFlag", "");
  Bootstrap::_instance->StartCheckRES();
}

void GameSDKListener::OnSDKInitFailed(const std::string& error) {
  Log::Error("the SDK can't start: {}", error);
  TipsTanKuangPanel::Show(TipsShowMethod::RetryLoad, "初始化失败", "游戏初始化失败，点击重试！",
                          {this, [] { ChannelSDK::Init(); }});
}

void GameSDKListener::OnSDKLoginSuccess(const SDKUser& user) {
  LoginPanel::loginedUser = user;
  LoginTipsPanel::Show("授权成功");
  Notifier::Notify<SDKUser>("__sdk_login_ok", user);
}

void GameSDKListener::OnSDKLoginFailed(const std::string& error) {
  ShowFailedLogin("请重新尝试，error:" + error);
}

void GameSDKListener::OnSDKExitSuccess() {
  Stage::Get().Quit();
}

void GameSDKListener::OnSDKShareSuccess() {
  MessageManger::Show("分享成功！");
  LogicModel::Instance->CTosRewardShare();
}

void GameSDKListener::OnSDKShareFailed(const std::string&) {
  MessageManger::Show("分享失败！");
}

void GameSDKListener::OnSDKShareCancel() {
  MessageManger::Show("你取消了分享！");
}

// The device can't share texts, so the player pastes the text himself. He gets the reward anyway.
void GameSDKListener::OnSDKShareUnrealized() {
  MessageManger::Show("分享内容已复制，粘贴给好友即可");
  LogicModel::Instance->CTosRewardShare();
}

// Called by the device's SDK. `key` says what has happened, and `ret` is 0 if it was successful.
void GameSDKListener::OnCustomCallback(int ret, const std::string& key, const std::string& value) {
  const auto is = [&](const char* name) { return strcasecmp(key.c_str(), name) == 0; };
  const bool isDone = ret == 0;
  if (is("adCompleted") && isDone) AdHelper::OnAdCompleted(value);
  if (is("onGetWxQrCode") && isDone) WeChatSaoMaPanel::Instance().ShowErWeiMaImage(value);
  if (is("onGetWxQrCode") && !isDone) HintPanel::Show("当前设备暂不支持微信登录");
  if (is("onQrcodeScanned") && WeChatSaoMaPanel::_instance) WeChatSaoMaPanel::_instance->SetSaoMa();
  if (is("onAuthWxQrCode")) OnAuthWxQrCode(ret, value);
}

// Called after the player has scanned the QR code for the login, with his answer or an error.
void GameSDKListener::OnAuthWxQrCode(int ret, const std::string& value) {
  WeChatSaoMaPanel& panel = WeChatSaoMaPanel::Instance();
  enum { Agreed = 0, Cancelled = 2 };
  if (ret == Agreed) return panel.SetSaoMaAgree(value);
  if (ret != Cancelled) return ShowFailedLogin("扫码登陆，请重新尝试，value:" + value);
  HintPanel::Show("用户取消了授权");
  panel.Hide();
}
