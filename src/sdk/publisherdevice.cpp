// The publisher's own build for phones has a library that logs the player in and shows ads. This
// file calls the library's functions, and handles the events that it reports.

#include <nlohmann/json.hpp>

#include "config/NetManager.h"
#include "core/ChannelSDK.h"
#include "core/WaitServerDataRet.h"
#include "core/scenes.h"
#include "core/typed.h"
#include "engine/Log.h"
#include "engine/Stage.h"
#include "http/AccountReply.h"
#include "login/HintPanel.h"
#include "login/LoginPanel.h"
#include "login/age.h"
#include "player/PlayerInfoForSocket.h"
#include "sdk/GmInf.h"
#include "sdk/Platforms.h"
#include "ui/SureDialoguePanel.h"

namespace Zelph {

void GmInf::doQdLogin() {
  Platforms::UnityCallJava("doQdLogin");
}
void GmInf::doUserAge() {
  Platforms::UnityCallJava("onUserAge");
}
void GmInf::onYWEnterGame(const std::string& sid, const std::string& nick) {
  Platforms::UnityCallJava("onYWEnterGame", {sid, nick});
}
void GmInf::openWebviewUrl(const std::string& type) {
  Platforms::UnityCallJava("openWebviewUrl", {type});
}
void GmInf::onGamePause() {
  Platforms::UnityCallJava("onGamePause");
}
void GmInf::onExit() {
  Platforms::UnityCallJava("onExit");
}
void GmInf::showInterstitialAd(const std::string& id) {
  Platforms::UnityCallJava("showInterstitialAd", {id});
}
void GmInf::showVideoAd(const std::string& id) {
  adId = id;
  Platforms::UnityCallJava("showVideoAd", {id});
}

bool GmInf::showJoinQQ() {
  return !getConf("qq_key").value_or("").empty();
}

void GmInf::joinQQ() {
  if (showJoinQQ()) Platforms::UnityCallJava("joinQQGroup", {*getConf("qq_key")});
}

namespace {

constexpr int publisherLogin = 4;

bool IsAtLogin() {
  return Stage::Get().scenes.Active() == loginScene;
}

// Called when the publisher's library has sent what it knows about the device and the app.
void OnAppInfo(const std::string& text) {
  using Native = NATIVE_CONFIG;
  const std::map<std::string, std::string*> known = {
      {"qd", &Native::qd},       {"ver", &Native::ver},     {"code", &Native::code},
      {"model", &Native::model}, {"brand", &Native::brand}, {"sysVersion", &Native::sysVersion},
      {"uid", &Native::uid}};
  const auto told = nlohmann::json::parse(text, nullptr, false);
  if (!told.is_object()) return;
  for (const auto& [key, value] : told.items())
    if (const auto field = known.find(key); field != known.end())
      *field->second = AccountReply::TextOf(value);
  Native::clientVer = Native::ver + "." + Native::code;
}

// Called when the player has logged in at the publisher. Logs him in at the game service, too.
void LogIn(const std::string& uid) {
  if (uid.empty()) {
    HintPanel::Show("_uid为空！");
    return WaitServerDataRet::ForceHide();
  }
  NATIVE_CONFIG::uid = uid;
  SDKUser user;
  user.uid = user.token = uid;  // the publisher's library gives no token
  user.sdkType = publisherLogin;
  LoginPanel::loginedUser = user;
  GmInf::getGameConfs();  // requests the publisher's settings
  WaitServerDataRet::Show();
  NetManager::_instance->PostLoginInfo(user, /*isLocalLogin=*/0);
}

constexpr float secondsToLogOut = 0.5f;  // then the login screen opens

void SwitchUser(const std::string& uid) {
  if (IsAtLogin()) return LogIn(uid);
  SureDialoguePanel::ZhuxiaoRightNow(secondsToLogOut);
  Bootstrap::bZelphuChangeAccount = true;
}

// Called when the player has logged out at the publisher.
void LogOut(const std::string&) {
  if (IsAtLogin()) {
    if (LoginPanel::_instance) LoginPanel::_instance->OnZhuxiaoBtnClick();
    return;
  }
  SureDialoguePanel::ZhuxiaoRightNow(secondsToLogOut);
  Bootstrap::bZelphuZhuXiao = true;  // the last account isn't logged in again
}

void TakeAge(const std::string& text) {
  const auto age = text.empty() ? 0 : ReadWhole(text);
  if (!age) return;
  if (*age >= 1) PlayerInfoForSocket::_instance->bShiMing = true;
  SetAge(*age);
}

}  // namespace

// Handles an event that the publisher's library reports. `function` is the event's name.
void GmInf::Hear(std::string_view function, const std::string& argument) {
  using Function = void (*)(const std::string&);
  static const std::map<std::string_view, Function> functions = {
      {"onGetAppInfoCallBack", OnAppInfo},
      {"onQdLoginCallBack", LogIn},
      {"qdCalcelLogin", LogOut},
      {"qdSwitchUser", SwitchUser},
      {"ongetUserAgeCallBack", TakeAge},
      {"onExitCallBack",
       [](const std::string& result) {
         if (result == "ok") SureDialoguePanel::Zhuxiao();
       }},
      // The game gives no rewards for the publisher's video ads.
      {"onRewardsVideoAdCallback", [](const std::string&) {}},
      {"heartbeat", [](const std::string&) { heartbeat(); }},
      {"doSave", doSave}};
  Log::Info("event of the publisher's code: {}", function);
  const auto known = functions.find(function);
  if (known != functions.end())
    Log::Guard(getInstance(), function, [&] { known->second(argument); });
}

}  // namespace Zelph
