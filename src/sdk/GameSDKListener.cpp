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
  TipsTanKuangPanel::Show(TipsShowMethod::BanbenHaoGuoDi, "授权失败", "请重新尝试，error:" + error);
  WaitServerDataRet::ForceHide();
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

// The device can't share texts, so the player pastes the text himself. He gets the reward in any
// case.
void GameSDKListener::OnSDKShareUnrealized() {
  MessageManger::Show("分享内容已复制，粘贴给好友即可");
  LogicModel::Instance->CTosRewardShare();
}

// Called by the device's SDK. `key` says what has happened, and `ret` is 0 if it was successful.
void GameSDKListener::OnCustomCallback(int ret, const std::string& key, const std::string& value) {
  const auto is = [&](const char* name) { return strcasecmp(key.c_str(), name) == 0; };
  if (is("adCompleted")) {
    if (ret == 0) AdHelper::OnAdCompleted(value);
  } else if (is("onGetWxQrCode")) {
    if (ret != 0) return HintPanel::Show("当前设备暂不支持微信登录");
    WeChatSaoMaPanel::Instance().ShowErWeiMaImage(value);
  } else if (is("onQrcodeScanned")) {
    if (WeChatSaoMaPanel::_instance) WeChatSaoMaPanel::_instance->SetSaoMa();
  } else if (is("onAuthWxQrCode")) {
    OnAuthWxQrCode(ret, value);
  }
}

// Called after the player has scanned the QR code for the login, with his answer or an error.
void GameSDKListener::OnAuthWxQrCode(int ret, const std::string& value) {
  WeChatSaoMaPanel& panel = WeChatSaoMaPanel::Instance();
  enum { Agreed = 0, Cancelled = 2 };
  if (ret == Agreed) return panel.SetSaoMaAgree(value);
  if (ret == Cancelled) {
    HintPanel::Show("用户取消了授权");
    return panel.Hide();
  }
  TipsTanKuangPanel::Show(TipsShowMethod::BanbenHaoGuoDi, "授权失败",
                          "扫码登陆，请重新尝试，value:" + value);
  WaitServerDataRet::ForceHide();
}
